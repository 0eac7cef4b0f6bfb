namespace Tyrmoria.Battle;

// The attributes of a unit. Impacts change the stored numbers and later undo exactly that change, so a sum may leave its sensible range for a while. Code that
// reads the numbers applies the limits in UnitEntityExtensions.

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

/// <summary>A shield that takes damage in place of the unit, and the impact that made it.</summary>
[Unit, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class ShieldComponent : IComponent
{
    public float Hp;
    public int ImpactId;
}
