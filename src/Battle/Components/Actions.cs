namespace Tyrmoria.Battle;

// A step that takes time: a swing, a cast, a flight, a death, or a change of the battle's state that has to wait.

public enum ActionType
{
    UnitIdleFindTarget, UnitAttack, Projectile, UnitDeath, UnitVictory, UnitCastAbility, UnitResurrect, UnitSummon
}

[Action]
public sealed class ActionTypeComponent : IComponent { public ActionType Value; }

/// <summary>The state that the battle goes into when the action ends.</summary>
[Action]
public sealed class GameStateChangeComponent : IComponent { public BattleState NewState; }

/// <summary>The projectile whose flight this is.</summary>
[Action]
public sealed class ProjectileComponent : IComponent { public int Id; }

/// <summary>The factor with which this action's time passes.</summary>
[Action]
public sealed class TimeScaleComponent : IComponent { public float Value; }
