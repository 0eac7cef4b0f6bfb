using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

// The state of the battle as a whole. Each of these stands on an entity of its own.

public enum BattleState
{
    None, StageLoadingUnits, StagePreloadingAssets, TacticsSetup, TacticsExit, StagePrepareToStart, PrepareToRestart,
    Restart, StageStart, StageInProgress, StageOver, StagePrepareToClear, StageClearState, StageLoad, StageGameOver
}

[GameState, Unique, Event(EventTarget.Self)]
public sealed class StateComponent : IComponent { public BattleState Value; }

[GameState, Unique]
public sealed class LastStateComponent : IComponent { public BattleState Value; }

/// <summary>Requests another state, which begins at the end of the frame.</summary>
[GameState, Unique]
public sealed class StateToChangeComponent : IComponent { public BattleState NewState; }

/// <summary>The stage being fought, counted from 1, and how many there are.</summary>
[GameState, Unique]
public sealed class StageComponent : IComponent
{
    public int Current;
    public int Max;
}

/// <summary>Seconds left in the stage; in the meta context the seconds that a stage has.</summary>
[GameState, Meta, Unique, Event(EventTarget.Self)]
public sealed class StageTimeComponent : IComponent { public float Value; }

/// <summary>Seconds that this frame moves the battle on.</summary>
[GameState, Unique]
public sealed class DeltaTimeComponent : IComponent { public float Value; }

[GameState, Unique]
public sealed class StatisticsComponent : IComponent { public BattleStatistics? Value; }

/// <summary>The line-up is closed, and the fight has begun.</summary>
[GameState, Unique]
public sealed class BattleStartedComponent : IComponent;

[GameState, Unique, Event(EventTarget.Any), Event(EventTarget.Any, EventType.Removed)]
public sealed class GameOverComponent : IComponent { public bool Victory; }

/// <summary>The server's reply to the end of the battle; null where it gave none.</summary>
[GameState, Unique, Event(EventTarget.Any)]
public sealed class GameOverResultComponent : IComponent { public JsonObject? Response; }

/// <summary>The server reported that the battle was already over when the result arrived.</summary>
[GameState, Unique]
public sealed class GameOverTimeoutComponent : IComponent;

[GameState, Unique, Event(EventTarget.Any), Event(EventTarget.Any, EventType.Removed)]
public sealed class AutoBattleComponent : IComponent;

[GameState, Unique, Event(EventTarget.Any), Event(EventTarget.Any, EventType.Removed)]
public sealed class SpeedUpSimulationComponent : IComponent;

[GameState, Unique]
public sealed class PauseComponent : IComponent;

[GameState, Unique]
public sealed class SurrenderComponent : IComponent;

[GameState, Unique]
public sealed class TutorialComponent : IComponent;

/// <summary>Requests another fight; without a mission, the same one again.</summary>
[GameState, Unique]
public sealed class RestartGameComponent : IComponent { public IMissionConfig? Mission; }

/// <summary>Requests to leave the battle for another scene.</summary>
[GameState, Unique]
public sealed class ExitComponent : IComponent { public string SceneToLoad = null!; }

public enum HealthBarsViewMode { Show, Hide }

[GameState, Unique, Event(EventTarget.Self)]
public sealed class HealthBarViewMode : IComponent { public HealthBarsViewMode Value; }

public enum SoundMode { On, Off }

[GameState, Unique, Event(EventTarget.Self)]
public sealed class SoundModeComponent : IComponent { public SoundMode Value; }
