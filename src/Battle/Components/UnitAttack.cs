namespace Tyrmoria.Battle;

// The target that a unit attacks, and how the unit gets there.

[Unit]
public sealed class RangedComponent : IComponent;

/// <summary>A ranged unit that fights at close range because its target stands too near.</summary>
[Unit]
public sealed class RangedMeleeComponent : IComponent;

[Unit]
public sealed class AttackTargetComponent : IComponent { public int UnitId; }

/// <summary>Requests the choice of a target.</summary>
[Unit]
public sealed class AttackFindTargetComponent : IComponent;

/// <summary>The next choice prefers an enemy in the unit's own line.</summary>
[Unit, FlagPrefix("should")]
public sealed class AttackTargetInLineComponent : IComponent;

/// <summary>Which enemies the unit prefers to attack.</summary>
[Unit]
public sealed class AttackModifierComponent : IComponent { public AttackModifierData Data = null!; }

/// <summary>The unit is walking to its target. The value is the number of seconds until its path is planned again.</summary>
[Unit]
public sealed class AttackMoveToTargetComponent : IComponent { public float UpdateTime; }

/// <summary>A free place beside a target that is already surrounded. If there is none, the unit walks straight on.</summary>
[Unit]
public sealed class AttackMoveToTargetOffsetComponent : IComponent
{
    public int TargetId;
    public Vector3D Value;
    public bool Ignore;
}

/// <summary>An enemy has struck the unit at close range, and the unit may strike back.</summary>
[Unit]
public sealed class ReceivedMeleeAttackComponent : IComponent { public int FromUnitId; }

/// <summary>The unit that dealt the last damage and so gets the kill.</summary>
[Unit]
public sealed class LastDamageComponent : IComponent { public int UnitId; }
