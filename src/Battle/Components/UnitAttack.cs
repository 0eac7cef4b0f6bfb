namespace Tyrmoria.Battle;

// Whom a unit attacks, and how it gets there.

[Unit]
public sealed class RangedComponent : IComponent;

/// <summary>A ranged unit that strikes by hand because its target stands too close.</summary>
[Unit]
public sealed class RangedMeleeComponent : IComponent;

[Unit]
public sealed class AttackTargetComponent : IComponent { public int UnitId; }

/// <summary>Asks to choose a target.</summary>
[Unit]
public sealed class AttackFindTargetComponent : IComponent;

/// <summary>The next choice prefers an enemy in the unit's own line.</summary>
[Unit, FlagPrefix("should")]
public sealed class AttackTargetInLineComponent : IComponent;

/// <summary>Whom the unit would rather attack.</summary>
[Unit]
public sealed class AttackModifierComponent : IComponent { public AttackModifierData Data = null!; }

/// <summary>Walks to its target; seconds until the way is planned anew.</summary>
[Unit]
public sealed class AttackMoveToTargetComponent : IComponent { public float UpdateTime; }

/// <summary>A free place beside a crowded target. Where there is none the unit walks straight on.</summary>
[Unit]
public sealed class AttackMoveToTargetOffsetComponent : IComponent
{
    public int TargetId;
    public Vector3D Value;
    public bool Ignore;
}

/// <summary>Somebody strikes the unit by hand and may get an answer.</summary>
[Unit]
public sealed class ReceivedMeleeAttackComponent : IComponent { public int FromUnitId; }

/// <summary>Who dealt the last damage, and so gets the kill.</summary>
[Unit]
public sealed class LastDamageComponent : IComponent { public int UnitId; }
