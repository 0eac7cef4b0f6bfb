namespace Tyrmoria.Balance;

/// <summary>An immunity or a cleansing can cover all good impacts or all bad ones at once.</summary>
public enum ImpactNature { Neither, Good, Bad }

/// <summary>The visual effect on the unit. Its element is that of the ability's icon.</summary>
public enum ImpactLook
{
    /// <summary>The element's burst, as when a blow lands.</summary>
    Burst,

    /// <summary>The element's light around the unit.</summary>
    Aura,

    /// <summary>The aura, and a shield that flashes up.</summary>
    Shield,

    /// <summary>A burst, and then the effect that is called like the impact ("stun").</summary>
    State,

    /// <summary>The same effect for all elements: an element's burst would look like a blow.</summary>
    Heal, Summon
}

/// <summary>The properties of an impact type, for the balance's source files, the battle's rules, the views and the texts.</summary>
/// <param name="Ward">the immunity that prevents the impact; if null, immunity to all good or all bad impacts doesn't prevent it either</param>
/// <param name="Cleanse">the cleansing that removes the impact; if null, cleansing all good or all bad impacts doesn't remove it either</param>
/// <param name="Words">the impact's names in abilities.json</param>
public sealed record ImpactKind(
    AbilityImpactType Type, ImpactNature Nature, AbilityInvulnerabilityType? Ward, AbilityCleanseType? Cleanse, ImpactLook Look, params string[] Words)
{
    /// <summary>Describes a unit that is under the impact: "burning".</summary>
    public string? Adjective { get; init; }

    /// <summary>The condition by which abilities select units that are under the impact.</summary>
    public AbilityConditionState? Condition { get; init; }

    /// <summary>Whether the impact acts once a second instead of continuously. Its value is that of one tick, and its effect ends with the last tick.</summary>
    public bool Ticks { get; init; }

    /// <summary>Whether the impact keeps the unit from using abilities. The unit's view and the log of the fight show it.</summary>
    public bool IsState => Look == ImpactLook.State;
}
