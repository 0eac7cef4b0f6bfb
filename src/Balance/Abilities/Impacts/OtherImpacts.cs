using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Units that join the caster's side for a time.</summary>
public sealed class AbilityImpactSummonData(JsonElement json) : AbilityImpactData(json)
{
    public readonly string? m_UnitId = json.TextOrNone("unit_id");
    public readonly AbilityIntegers m_Amount = json.Integers("value");
    public readonly AbilitySummonLevel m_LevelSource = json.Number<AbilitySummonLevel>("level");
    public readonly AbilityFloats m_Lifetime = json.Floats("duration");
    public readonly AbilityFloats m_SpawnOffsetX = json.Floats("offset_x");
    public readonly AbilityFloats m_SpawnOffsetZ = json.Floats("offset_z");
}

/// <summary>The unit has another ability for a time.</summary>
public sealed class AbilityImpactGiveAbilityData(JsonElement json) : AbilityImpactData(json)
{
    public readonly string? m_AbilityId = json.TextOrNone("ability_id");
    public readonly AbilityFloats m_Duration = json.Floats("duration");
    public readonly AbilityIntegers m_Level = json.Integers("base_level");
}

/// <summary>The caster charges at the unit.</summary>
public sealed class AbilityImpactChargeData(JsonElement json) : AbilityImpactData(json);
