namespace Tyrmoria.Battle;

// What a unit can do and bear. Impacts change the stored numbers and undo exactly what they did, so a sum may leave the
// sensible range for a while: readers go through the limits in UnitEntityExtensions.

[Unit, Event(EventTarget.Self)]
public sealed class HealthComponent : IComponent { public float Value; }

[Unit]
public sealed class MaxHealthComponent : IComponent { public float Value; }

[Unit]
public sealed class AttackDamageComponent : IComponent { public float Value; }

/// <summary>Seconds that one attack takes.</summary>
[Unit]
public sealed class AttackSpeedComponent : IComponent { public float Value; }

[Unit]
public sealed class AccuracyComponent : IComponent { public float Value; }

/// <summary>The chance of a critical hit and what it multiplies damage by.</summary>
[Unit]
public sealed class CritComponent : IComponent
{
    public float Chance;
    public float Value;
}

[Unit]
public sealed class DefComponent : IComponent { public float Value; }

[Unit]
public sealed class FortComponent : IComponent { public float Value; }

[Unit]
public sealed class MoveSpeedComponent : IComponent { public float Value; }

/// <summary>Takes damage in the unit's place; made by this impact.</summary>
[Unit, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class ShieldComponent : IComponent
{
    public float Hp;
    public int ImpactId;
}
