using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What an effect of an ability does to each unit that it reaches.</summary>
public abstract class AbilityImpactData(JsonElement json)
{
    static int s_Count;

    /// <summary>Identifies this record. Two impacts on a unit with the same number were made from the same record.</summary>
    public readonly int m_InternalId = s_Count++;

    public readonly string? m_ObjectFx = json.TextOrNone("object_vfx");
    public readonly string? m_TargetFx = json.TextOrNone("target_vfx");
    public readonly bool m_PlayObjectVFxOnStack = json.GetBool("play_vfx_on_stack", false);

    /// <summary>The name of a visual effect that the unit's own view provides.</summary>
    public readonly string? m_UnitFx = json.GetInt("unit_vfx", 0) switch { 1 => "unit1", 2 => "unit2", _ => null };

    public AbilityImpactType ImpactType { get; } = json.Number<AbilityImpactType>("type");

    public ImpactKind Kind => ImpactKinds.All[(int)ImpactType];

    /// <summary>The number that texts show as the impact's value; null if only its duration counts.</summary>
    public virtual AbilityFloats? Strength => null;

    /// <summary>Whether the unit carries a status as long as the impact lasts.</summary>
    public bool HasStatus() => this is IImpactOverTimeData or AbilityImpactGiveAbilityData;

    /// <summary>Null for an unknown type.</summary>
    public static AbilityImpactData? Create(JsonElement json)
    {
        AbilityImpactType type = json.Number<AbilityImpactType>("type");
        if (!Enum.IsDefined(type)) return null;
#pragma warning disable CS8524 // Without a default arm the compiler reports an impact type that was forgotten, as in ImpactKinds.
        return type switch
        {
            AbilityImpactType.Heal => new AbilityImpactHealData(json),
            AbilityImpactType.Hot => new AbilityImpactHotData(json),
            AbilityImpactType.Damage => new AbilityImpactDamageData(json),
            AbilityImpactType.Dot => new AbilityImpactDotData(json),
            AbilityImpactType.Buff or AbilityImpactType.Debuff => new AbilityImpactAttributeData(json),
            AbilityImpactType.Summon => new AbilityImpactSummonData(json),
            AbilityImpactType.Stun => new AbilityImpactStunData(json),
            AbilityImpactType.Silence => new AbilityImpactSilenceData(json),
            AbilityImpactType.Fear => new AbilityImpactFearData(json),
            AbilityImpactType.Taunt => new AbilityImpactTauntData(json),
            AbilityImpactType.Resurrect => new AbilityImpactResurrectData(json),
            AbilityImpactType.Invulnerability => new AbilityImpactInvulnerabilityData(json),
            AbilityImpactType.GiveAbility => new AbilityImpactGiveAbilityData(json),
            AbilityImpactType.CounterAttack => new AbilityImpactCounterAttackData(json),
            AbilityImpactType.Charge => new AbilityImpactChargeData(json),
            AbilityImpactType.Shield => new AbilityImpactShieldData(json),
            AbilityImpactType.RedirectDamage => new AbilityImpactRedirectDamageData(json),
            AbilityImpactType.Cleanse => new AbilityImpactCleanseData(json),
            AbilityImpactType.Block => new AbilityImpactBlockData(json),
            AbilityImpactType.Dodge => new AbilityImpactDodgeData(json),
            AbilityImpactType.Sleep => new AbilityImpactSleepData(json),
            AbilityImpactType.Vampirism => new AbilityImpactVampirismData(json)
        };
#pragma warning restore CS8524
    }
}

/// <summary>An impact that stays on the unit for a time.</summary>
public interface IImpactOverTimeData
{
    float Duration(int level);
    int MaxStacks(int level);
}

/// <summary>A lasting impact that doesn't stack.</summary>
public class AbilityTimedImpactData(JsonElement json, string durationKey = "duration")
    : AbilityImpactData(json), IImpactOverTimeData
{
    public readonly AbilityFloats m_Duration = json.Floats(durationKey);

    public float Duration(int level) => m_Duration.Value(level);
    public virtual int MaxStacks(int level) => 1;
}

/// <summary>A lasting impact that can stack on a unit. Its value is a share of an attribute.</summary>
public abstract class AbilityStackedImpactData(JsonElement json) : AbilityTimedImpactData(json)
{
    public readonly AbilityIntegers m_Stacks = json.Integers("stacks");
    public readonly AbilityFloats m_Value = json.Floats("value");
    public readonly AttributeType m_Attribute = json.Number<AttributeType>("attribute");
    public readonly AttributeSource m_AttributeSource = json.Number<AttributeSource>("effect");

    public override AbilityFloats Strength => m_Value;
    public override int MaxStacks(int level) => m_Stacks.Value(level);
}
