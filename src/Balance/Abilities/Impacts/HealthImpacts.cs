/*
 * Reads the impacts that change a unit's health from JSON into read-only fields. Each class takes
 * one JSON element, hands it to a base class for the fields that its group has in common, and
 * reads the rest itself. Where a class has its own value, it overrides Strength with it, so code
 * that knows only the base type can ask for the number.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>An impact that acts once, by a share of an attribute.</summary>
public abstract class AbilityAmountImpactData(JsonElement json) : AbilityImpactData(json)
{
    public readonly AttributeType m_Attribute = json.Number<AttributeType>("attribute");
    /// <summary>
    /// The key is "effect", although the value names where the attribute comes from.
    /// </summary>
    public readonly AttributeSource m_AttributeSource = json.Number<AttributeSource>("effect");
    public readonly AbilityFloats m_Value = json.Floats("value");

    /// <summary>
    /// Field initializers run before the base constructor, so the value is already set if a base
    /// class asks for it during construction.
    /// </summary>
    public override AbilityFloats Strength => m_Value;
}

public sealed class AbilityImpactHealData(JsonElement json) : AbilityAmountImpactData(json);

public sealed class AbilityImpactDamageData(JsonElement json) : AbilityAmountImpactData(json);

/// <summary>Healing every second.</summary>
public sealed class AbilityImpactHotData(JsonElement json) : AbilityStackedImpactData(json);

/// <summary>Damage every second.</summary>
public sealed class AbilityImpactDotData(JsonElement json) : AbilityStackedImpactData(json);

public sealed class AbilityImpactShieldData(JsonElement json) : AbilityImpactData(json)
{
    /// <summary>
    /// The type of the shield stands under the key "option".
    /// </summary>
    public readonly AbilityShieldType m_ShieldType = json.Number<AbilityShieldType>("option");
    public readonly AbilityFloats m_Value = json.Floats("value");

    public override AbilityFloats Strength => m_Value;
}

public sealed class AbilityImpactVampirismData(JsonElement json) : AbilityTimedImpactData(json)
{
    public readonly AbilityFloats m_Value = json.Floats("value");

    public override AbilityFloats Strength => m_Value;
}

/// <summary>Another unit takes a share of the damage.</summary>
public sealed class AbilityImpactRedirectDamageData(JsonElement json) : AbilityTimedImpactData(json)
{
    /// <summary>
    /// Read with Shares, unlike the value of vampirism above, which is read with Floats.
    /// </summary>
    public readonly AbilityFloats m_DamagePercent = json.Shares("value");

    public override AbilityFloats Strength => m_DamagePercent;
}

/// <summary>The unit rises with this share of its health.</summary>
public sealed class AbilityImpactResurrectData(JsonElement json) : AbilityImpactData(json)
{
    public readonly AbilityFloats m_Value = json.Shares("value");

    public override AbilityFloats Strength => m_Value;
}
