namespace Tyrmoria.Balance;

/// <summary>Good and bad impacts can each be warded off and cleansed together.</summary>
public enum ImpactNature { Neither, Good, Bad }

/// <summary>What is seen on the unit. The element is that of the ability's picture.</summary>
public enum ImpactLook
{
    /// <summary>The element's burst, as when a blow lands.</summary>
    Burst,

    /// <summary>The element's light around the unit.</summary>
    Aura,

    /// <summary>The same, and a shield that flashes up.</summary>
    Shield,

    /// <summary>A burst, and then the effect that is called like the impact ("stun").</summary>
    State,

    /// <summary>The same for all elements: their burst would be taken for a blow.</summary>
    Heal, Summon
}

/// <summary>What an impact is, for the sources, the rules of the battle and whoever shows it or tells of it.</summary>
/// <param name="Ward">the immunity that keeps it off; without one, being immune to all good or bad ones doesn't help either</param>
/// <param name="Cleanse">the cleansing that takes it away; without one, cleansing all good or bad ones doesn't either</param>
/// <param name="Words">what abilities.json calls it</param>
public sealed record ImpactKind(
    AbilityImpactType Type, ImpactNature Nature, AbilityInvulnerabilityType? Ward, AbilityCleanseType? Cleanse, ImpactLook Look, params string[] Words)
{
    /// <summary>What the unit is while it lasts: "burning".</summary>
    public string? Adjective { get; init; }

    /// <summary>By this an ability looks for units that are under it.</summary>
    public AbilityConditionState? Condition { get; init; }

    /// <summary>It acts once a second instead of all the time: the value is that of one tick, and what it does ends with the last one.</summary>
    public bool Ticks { get; init; }

    /// <summary>Whether it keeps the unit from using abilities. The unit shows why, and the log of the fight tells it.</summary>
    public bool IsState => Look == ImpactLook.State;
}
