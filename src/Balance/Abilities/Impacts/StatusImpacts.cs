using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A buff or a debuff.</summary>
public sealed class AbilityImpactAttributeData(JsonElement json, AbilityImpactType type) : AbilityStackedImpactData(json)
{
    public override AbilityImpactType ImpactType => type;
}

public sealed class AbilityImpactStunData(JsonElement json) : AbilityTimedImpactData(json)
{
    public override AbilityImpactType ImpactType => AbilityImpactType.Stun;
}

/// <summary>The only one whose time stands under "value".</summary>
public sealed class AbilityImpactSilenceData(JsonElement json) : AbilityTimedImpactData(json, "value")
{
    public override AbilityImpactType ImpactType => AbilityImpactType.Silence;
}

public sealed class AbilityImpactFearData(JsonElement json) : AbilityTimedImpactData(json)
{
    public readonly AbilityFloats m_Chance = json.Floats("chance");

    public override AbilityImpactType ImpactType => AbilityImpactType.Fear;
}

public sealed class AbilityImpactTauntData(JsonElement json) : AbilityTimedImpactData(json)
{
    public override AbilityImpactType ImpactType => AbilityImpactType.Taunt;
}

public sealed class AbilityImpactSleepData(JsonElement json) : AbilityTimedImpactData(json)
{
    public override AbilityImpactType ImpactType => AbilityImpactType.Sleep;
}

public sealed class AbilityImpactBlockData(JsonElement json) : AbilityTimedImpactData(json)
{
    public override AbilityImpactType ImpactType => AbilityImpactType.Block;
}

public sealed class AbilityImpactDodgeData(JsonElement json) : AbilityTimedImpactData(json)
{
    public override AbilityImpactType ImpactType => AbilityImpactType.Dodge;
}

public sealed class AbilityImpactInvulnerabilityData(JsonElement json) : AbilityTimedImpactData(json)
{
    public readonly AbilityInvulnerabilityType m_Type = json.Number<AbilityInvulnerabilityType>("element");

    public override AbilityImpactType ImpactType => AbilityImpactType.Invulnerability;
}

public sealed class AbilityImpactCounterAttackData(JsonElement json) : AbilityTimedImpactData(json)
{
    public readonly AttributeType m_Attribute = json.Number<AttributeType>("attribute");
    public readonly AbilityFloats m_Value = json.Floats("value");

    public override AbilityImpactType ImpactType => AbilityImpactType.CounterAttack;
}

/// <summary>Takes lasting impacts away.</summary>
public sealed class AbilityImpactCleanseData(JsonElement json) : AbilityImpactData(json)
{
    public readonly AbilityCleanseType m_CleanseType = json.Number<AbilityCleanseType>("attribute");
    public readonly AbilityFloats m_Chance = json.Floats("chance");

    public override AbilityImpactType ImpactType => AbilityImpactType.Cleanse;
}
