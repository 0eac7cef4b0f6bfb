using static Tyrmoria.Balance.ImpactLook;
using static Tyrmoria.Balance.ImpactNature;
using Cleanse = Tyrmoria.Core.AbilityCleanseType;
using Condition = Tyrmoria.Core.AbilityConditionState;
using Impact = Tyrmoria.Core.AbilityImpactType;
using Ward = Tyrmoria.Core.AbilityInvulnerabilityType;

namespace Tyrmoria.Balance;

/// <summary>The one table of what each impact is. What it does to a unit stands in the folder Impacts of the battle.</summary>
public static class ImpactKinds
{
#pragma warning disable CS8524 // There is no arm for all others, so that the compiler names an impact that has no row.
    static ImpactKind Describe(Impact impact) => impact switch
    {
        Impact.Heal => new(impact, Good, Ward.Heal, null, Heal, "Heal"),
        Impact.Hot => new(impact, Good, Ward.Hot, Cleanse.Hot, Aura, "Regen") { Condition = Condition.Hot, Ticks = true },
        Impact.Damage => new(impact, Bad, Ward.Damage, null, Burst, "Damage"),
        Impact.Dot => new(impact, Bad, Ward.Dot, Cleanse.Dot, Burst, "Burn", "Poison", "Thorns")
        {
            Adjective = "burning", Condition = Condition.Dot, Ticks = true
        },
        // These two are written as "+20% attack".
        Impact.Buff => new(impact, Good, Ward.Buff, Cleanse.Buff, Aura) { Adjective = "strengthened", Condition = Condition.Buff },
        Impact.Debuff => new(impact, Bad, Ward.Debuff, Cleanse.Debuff, Burst) { Adjective = "weakened", Condition = Condition.Debuff },
        Impact.Summon => new(impact, Neither, null, null, Summon, "Summon"),
        Impact.Stun => new(impact, Bad, Ward.Stun, Cleanse.Stun, State, "Stun") { Adjective = "stunned", Condition = Condition.Stun },
        Impact.Silence => new(impact, Bad, Ward.Silence, Cleanse.Silence, State, "Silence") { Adjective = "silenced", Condition = Condition.Silence },
        Impact.Fear => new(impact, Bad, Ward.Fear, Cleanse.Fear, State, "Fear") { Adjective = "afraid", Condition = Condition.Fear },
        Impact.Taunt => new(impact, Bad, Ward.Taunt, Cleanse.Taunt, State, "Taunt") { Adjective = "provoked", Condition = Condition.Taunt },
        Impact.Resurrect => new(impact, Neither, null, null, Summon, "Resurrect"),
        // No immunity keeps off another one.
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

    /// <summary>By the number of their type.</summary>
    public static readonly ImpactKind[] All = [.. Enum.GetValues<Impact>().Select(Describe)];

    /// <summary>Those that keep a unit from using abilities.</summary>
    public static readonly ImpactKind[] States = Array.FindAll(All, static kind => kind.IsState);

    /// <summary>Those that can be taken away, in the order in which it happens.</summary>
    public static readonly ImpactKind[] Cleansed = [.. All.Where(static kind => kind.Cleanse is not null).OrderBy(static kind => kind.Cleanse)];

    /// <summary>None for a number that is no impact.</summary>
    public static ImpactKind? Of(Impact type) => (uint)type < (uint)All.Length ? All[(int)type] : null;

    /// <summary>None for a condition that has to do with no impact. Asked within a fight, so it makes no delegate.</summary>
    public static ImpactKind? Of(Condition condition)
    {
        foreach (ImpactKind kind in All)
            if (kind.Condition == condition) return kind;
        return null;
    }

    /// <summary>What somebody is immune to or cleansed of: "stun", or "burning" for what has several words.</summary>
    public static ImpactKind? Named(string what) =>
        Array.Find(All, kind => kind.Words is [{ } only] ? only.Equals(what, StringComparison.OrdinalIgnoreCase) : kind.Adjective == what);
}
