/*
 * Reads the impacts that change a unit's attributes, hold it back or protect it. Most classes add
 * nothing to their base class and exist so that each impact has its own type; the others read one
 * or two more fields. Several keys are reused with a different meaning from class to class, so a
 * key can be understood only together with the impact it belongs to.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A buff or a debuff.</summary>
public sealed class AbilityImpactAttributeData(JsonElement json) : AbilityStackedImpactData(json);

public sealed class AbilityImpactStunData(JsonElement json) : AbilityTimedImpactData(json);

/// <summary>The only timed impact whose duration is in the field "value".</summary>
public sealed class AbilityImpactSilenceData(JsonElement json) : AbilityTimedImpactData(json, "value");

public sealed class AbilityImpactFearData(JsonElement json) : AbilityTimedImpactData(json)
{
    /// <summary>
    /// Read in addition to the duration; Strength isn't overridden with it.
    /// </summary>
    public readonly AbilityFloats m_Chance = json.Floats("chance");
}

public sealed class AbilityImpactTauntData(JsonElement json) : AbilityTimedImpactData(json);

public sealed class AbilityImpactSleepData(JsonElement json) : AbilityTimedImpactData(json);

public sealed class AbilityImpactBlockData(JsonElement json) : AbilityTimedImpactData(json);

public sealed class AbilityImpactDodgeData(JsonElement json) : AbilityTimedImpactData(json);

public sealed class AbilityImpactInvulnerabilityData(JsonElement json) : AbilityTimedImpactData(json)
{
    /// <summary>
    /// The key "element" holds the kind of immunity here.
    /// </summary>
    public readonly AbilityInvulnerabilityType m_Type = json.Number<AbilityInvulnerabilityType>("element");
}

public sealed class AbilityImpactCounterAttackData(JsonElement json) : AbilityTimedImpactData(json)
{
    public readonly AttributeType m_Attribute = json.Number<AttributeType>("attribute");
    public readonly AbilityFloats m_Value = json.Floats("value");

    /// <summary>
    /// Here "value" is the strength of the counter-attack, whereas for silence the same key holds
    /// the duration.
    /// </summary>
    public override AbilityFloats Strength => m_Value;
}

/// <summary>Takes lasting impacts away.</summary>
public sealed class AbilityImpactCleanseData(JsonElement json) : AbilityImpactData(json)
{
    /// <summary>
    /// The key "attribute" holds the kind of cleansing here, but an AttributeType in the
    /// counter-attack above.
    /// </summary>
    public readonly AbilityCleanseType m_CleanseType = json.Number<AbilityCleanseType>("attribute");
    public readonly AbilityFloats m_Chance = json.Floats("chance");
}
