using static Tyrmoria.Balance.ImpactLook;
using static Tyrmoria.Balance.ImpactNature;
using Cleanse = Tyrmoria.Core.AbilityCleanseType;
using Condition = Tyrmoria.Core.AbilityConditionState;
using Impact = Tyrmoria.Core.AbilityImpactType;
using Ward = Tyrmoria.Core.AbilityInvulnerabilityType;

namespace Tyrmoria.Balance;

/// <summary>The table of all impact types. What an impact does to a unit is in the folder Battle/Impacts.</summary>
public static class ImpactKinds
{
#pragma warning disable CS8524 // There is no default arm, so that the compiler reports an impact type that has no row.
    static ImpactKind Describe(Impact impact) => impact switch
    {
        Impact.Heal => new(impact, Good, Ward.Heal, null, Heal, "Heal"),
        Impact.Hot => new(impact, Good, Ward.Hot, Cleanse.Hot, Aura, "Regen") { Condition = Condition.Hot, Ticks = true },
        Impact.Damage => new(impact, Bad, Ward.Damage, null, Burst, "Damage"),
        Impact.Dot => new(impact, Bad, Ward.Dot, Cleanse.Dot, Burst, "Burn", "Poison", "Thorns")
        {
            Adjective = "burning", Condition = Condition.Dot, Ticks = true
        },
        // Buffs and debuffs need no name in abilities.json: they are written as "+20% attack".
        Impact.Buff => new(impact, Good, Ward.Buff, Cleanse.Buff, Aura) { Adjective = "strengthened", Condition = Condition.Buff },
        Impact.Debuff => new(impact, Bad, Ward.Debuff, Cleanse.Debuff, Burst) { Adjective = "weakened", Condition = Condition.Debuff },
        Impact.Summon => new(impact, Neither, null, null, Summon, "Summon"),
        Impact.Stun => new(impact, Bad, Ward.Stun, Cleanse.Stun, State, "Stun") { Adjective = "stunned", Condition = Condition.Stun },
        Impact.Silence => new(impact, Bad, Ward.Silence, Cleanse.Silence, State, "Silence") { Adjective = "silenced", Condition = Condition.Silence },
        Impact.Fear => new(impact, Bad, Ward.Fear, Cleanse.Fear, State, "Fear") { Adjective = "afraid", Condition = Condition.Fear },
        Impact.Taunt => new(impact, Bad, Ward.Taunt, Cleanse.Taunt, State, "Taunt") { Adjective = "provoked", Condition = Condition.Taunt },
        Impact.Resurrect => new(impact, Neither, null, null, Summon, "Resurrect"),
        // No immunity prevents another immunity.
        Impact.Invulnerability => new(impact, Good, null, Cleanse.Invulnerability, Aura, "Immune"),
        Impact.GiveAbility => new(impact, Neither, null, null, Burst, "Gift"),
        Impact.CounterAttack => new(impact, Good, Ward.CounterAttack, Cleanse.CounterAttack, Aura, "Counter"),
        Impact.Charge => new(impact, Neither, null, null, Burst, "Leap"),
        Impact.Shield => new(impact, Good, Ward.Shield, Cleanse.Shield, Shield, "Shield") { Condition = Condition.Shield },
        Impact.RedirectDamage => new(impact, Good, Ward.RedirectDamage, Cleanse.RedirectDamage, Aura, "Guard"),
        Impact.Cleanse => new(impact, Neither, Ward.Cleanse, null, Burst, "Cleanse"),
        Impact.Block => new(impact, Good, Ward.Block, Cleanse.Block, Aura, "Block") { Condition = Condition.Block },
        Impact.Dodge => new(impact, Good, Ward.Dodge, Cleanse.Dodge, Aura, "Dodge") { Condition = Condition.Dodge },
        Impact.Sleep => new(impact, Bad, Ward.Sleep, Cleanse.Sleep, State, "Sleep") { Adjective = "asleep", Condition = Condition.Sleep },
        Impact.Vampirism => new(impact, Good, Ward.Vampirism, Cleanse.Vampirism, Aura, "Drain") { Condition = Condition.Vampirism }
    };
#pragma warning restore CS8524

    /// <summary>Indexed by the number of the impact type.</summary>
    public static readonly ImpactKind[] All = [.. Enum.GetValues<Impact>().Select(Describe)];

    /// <summary>The impacts that keep a unit from using abilities.</summary>
    public static readonly ImpactKind[] States = Array.FindAll(All, static kind => kind.IsState);

    /// <summary>The impacts that can be cleansed, in the order in which they are removed.</summary>
    public static readonly ImpactKind[] Cleansed = [.. All.Where(static kind => kind.Cleanse is not null).OrderBy(static kind => kind.Cleanse)];

    /// <summary>Null if the number is no impact type.</summary>
    public static ImpactKind? Of(Impact type) => (uint)type < (uint)All.Length ? All[(int)type] : null;

    /// <summary>Null if the condition belongs to no impact. Called during a fight, so it allocates no delegate.</summary>
    public static ImpactKind? Of(Condition condition)
    {
        foreach (ImpactKind kind in All)
            if (kind.Condition == condition) return kind;
        return null;
    }

    /// <summary>Finds the impact that an immunity or a cleansing names: "stun", or the adjective ("burning") of an impact that has several names.</summary>
    public static ImpactKind? Named(string what) =>
        Array.Find(All, kind => kind.Words is [{ } only] ? only.Equals(what, StringComparison.OrdinalIgnoreCase) : kind.Adjective == what);
}
