namespace Tyrmoria.Battle;

// The abilities that a unit has, those it is about to use, and the lasting impacts on it.

/// <summary>Never empty: a unit without abilities has no such component.</summary>
[Unit]
public sealed class AbilitiesComponent : IComponent { public List<int> List = null!; }

/// <summary>The abilities that wait to be cast, in the order in which they were triggered; an ultimate goes to the front.</summary>
[Unit]
public sealed class TriggeredAbilitiesComponent : IComponent { public List<int> List = null!; }

/// <summary>Attacks given since the last ability that counts them.</summary>
[Unit]
public sealed class TriggerAttacksGivenStateComponent : IComponent { public int Amount; }

/// <summary>Attacks received since the last ability that counts them.</summary>
[Unit]
public sealed class TriggerAttacksReceivedStateComponent : IComponent { public int Amount; }

/// <summary>The abilities that have already reacted to a loss of health.</summary>
[Unit]
public sealed class TriggerHpChangedComponent : IComponent { public List<int> AppliedAbilities = null!; }

/// <summary>Impacts that last: for each <see cref="AbilityImpactType"/> the ids of its impacts.</summary>
[Unit, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class ImpactsOverTimeComponent : IComponent { public Dictionary<int, List<int>> Collection = null!; }
