namespace Tyrmoria.Battle;

// A fighter: what it is and what state it is in. Attributes, attack and abilities have files of their own.

[Unit]
public sealed class UnitInfoComponent : IComponent
{
    public UnitData Data = null!;
    public int Level;
    public int Rank;
    public int AttackLevel;
}

/// <summary>On the field and part of the battle.</summary>
[Unit]
public sealed class ActiveComponent : IComponent;

/// <summary>Without health. It no longer acts, but may still be falling.</summary>
[Unit, Event(EventTarget.Self)]
public sealed class KilledComponent : IComponent;

/// <summary>Has fallen and lies on the field.</summary>
[Unit, Event(EventTarget.Self)]
public sealed class CorpseComponent : IComponent;

[Unit, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class ResurrectingComponent : IComponent;

/// <summary>Still appearing, and not yet part of the battle.</summary>
[Unit, Event(EventTarget.Self, EventType.Removed)]
public sealed class SummoningComponent : IComponent;

/// <summary>The action that the unit is performing.</summary>
[Unit]
public sealed class ActionComponent : IComponent { public int Id; }

/// <summary>Requests a decision about what the unit does next.</summary>
[Unit]
public sealed class ChangeStateComponent : IComponent;

[Unit]
public sealed class ColliderRadiusComponent : IComponent { public float Value; }

/// <summary>The clip that its view plays.</summary>
[Unit]
public sealed class AnimationComponent : IComponent { public string Name = null!; }

[Unit]
public sealed class AnimationsDataComponent : IComponent { public Dictionary<string, AnimationClipData> Clips = null!; }

/// <summary>How far the walking clip carries the unit in a second.</summary>
[Unit]
public sealed class StepSpeedComponent : IComponent { public float Value; }

[Unit]
public sealed class UnitViewControllerComponent : IComponent { public IUnitViewController Value = null!; }

/// <summary>The effects that are attached to the unit.</summary>
[Unit]
public sealed class FxListComponent : IComponent { public List<int> Value = null!; }

/// <summary>Floating texts made for the unit and not yet shown.</summary>
[Unit, Event(EventTarget.Self)]
public sealed class TextListComponent : IComponent { public List<int> Value = null!; }
