namespace Tyrmoria.Battle;

// Components that several kinds of entities hold.

/// <summary>The number by which other entities refer to this one, unique in the whole battle.</summary>
[Ability, AbilityImpact, Action, Fx, Projectile, Unit]
public sealed class IdComponent : IComponent { [PrimaryEntityIndex] public int Value; }

/// <summary>To be destroyed at the end of the frame.</summary>
[Ability, AbilityImpact, AbilityTrigger, Action, Fx, Game, Projectile, Spawn, SpawnSector, Unit]
public sealed class DestroyedComponent : IComponent;

/// <summary>Its time has run out.</summary>
[Ability, Action, Fx]
public sealed class CompletedComponent : IComponent;

/// <summary>Seconds that it has lasted so far.</summary>
[Ability, AbilityImpact, Action, Fx]
public sealed class TimeComponent : IComponent { public float Value; }

/// <summary>Seconds that it lasts in all.</summary>
[Ability, AbilityImpact, Action, Fx]
public sealed class DurationComponent : IComponent { public float Value; }

/// <summary>The moment of its hit, in seconds after its start.</summary>
[Action, Fx]
public sealed class HitComponent : IComponent { public float Time; }

[Action, Fx, Projectile, Event(EventTarget.Self)]
public sealed class HitCompletedComponent : IComponent;

/// <summary>The ability that the entity belongs to; for an input, the ability to cast.</summary>
[AbilityImpact, Action, Fx, Input, Projectile]
public sealed class AbilityComponent : IComponent { public int Id; }

/// <summary>The unit that it acts on or that performs it.</summary>
[AbilityImpact, Action]
public sealed class UnitComponent : IComponent { public int Id; }

[AbilityTrigger, Fx, Game, Projectile]
public sealed class TargetUnitComponent : IComponent { public int Id; }

[Fx, Game, Projectile]
public sealed class SourceUnitComponent : IComponent { public int Id; }

/// <summary>The unit that caused the trigger.</summary>
[Ability, AbilityTrigger]
public sealed class TriggeredUnitComponent : IComponent { public int Id; }

public enum DamageSource { Attack, Ability }

[AbilityImpact, Game, Projectile]
public sealed class DamageComponent : IComponent
{
    public float Value;
    public bool Critical;
    public DamageSource Source;
}

[AbilityImpact, Game]
public sealed class HealComponent : IComponent { public float Value; }

/// <summary>The mana that a unit has, that a spawn starts with, or that a request adds.</summary>
[Game, Spawn, Unit, Event(EventTarget.Self)]
public sealed class ManaComponent : IComponent { public int Value; }

[Fx, Projectile, Spawn, SpawnSector, Unit]
public sealed class PositionComponent : IComponent { public Vector3D Value; }

[Fx, Projectile, Unit]
public sealed class ScaleComponent : IComponent { public float Value; }

[Projectile, Unit]
public sealed class MoveComponent : IComponent
{
    public Vector3D Target;
    public float Speed;
}

/// <summary>Faces towards negative x.</summary>
[Fx, Spawn, Unit, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class FlippedComponent : IComponent;

/// <summary>The template that its view is made from.</summary>
[Fx, Projectile, SpawnSector, Unit]
public sealed class AssetComponent : IComponent { public string Path = null!; }

[Fx, Projectile, SpawnSector, Unit]
public sealed class ViewComponent : IComponent { public IView Value = null!; }

/// <summary>The cell of the field that it stands on, from 0 to 8.</summary>
[Spawn, Unit]
public sealed class FieldCellComponent : IComponent { public int Index; }

/// <summary>Uses the attribute formulas of heroes instead of those of enemies.</summary>
[Spawn, Unit]
public sealed class HeroComponent : IComponent;

/// <summary>Seconds that a summoned unit has left.</summary>
[Spawn, Unit]
public sealed class LifetimeComponent : IComponent { public float Value; }

/// <summary>The id of the player's hero that the unit represents.</summary>
[Spawn, Unit]
public sealed class PlayerDataIdComponent : IComponent { public string Value = null!; }

[Spawn, Unit]
public sealed class SideEnemyComponent : IComponent;

[Spawn, Unit]
public sealed class SidePlayerComponent : IComponent;

/// <summary>Summoned by this unit.</summary>
[Spawn, Unit]
public sealed class SummonComponent : IComponent { public int OwnerId; }
