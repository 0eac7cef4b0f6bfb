namespace Tyrmoria.Battle;

// The nine places of the player's army while it is being arranged.

[SpawnSector]
public sealed class SectorIndexComponent : IComponent { [PrimaryEntityIndex] public int Value; }

[SpawnSector, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class HighlightedComponent : IComponent;

[SpawnSector, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class TacticsUnitComponent : IComponent { public UnitEntity Value = null!; }

/// <summary>Requests the removal of all sectors.</summary>
[SpawnSector, Unique]
public sealed class ClearSectorsComponent : IComponent;
