namespace Tyrmoria.Battle;

// Something that happened in the battle and may make abilities fire. Lives for a frame at most.

public enum AttackType { Melee, Range, RangedMelee }

[AbilityTrigger]
public sealed class AttackGivenComponent : IComponent;

[AbilityTrigger]
public sealed class AttackReceivedComponent : IComponent;

[AbilityTrigger]
public sealed class ChanceOnAttackComponent : IComponent
{
    public AttackType AttackType;
    public bool Critical;
}

[AbilityTrigger]
public sealed class ChanceOnReceivingAttackComponent : IComponent
{
    public AttackType AttackType;
    public bool Critical;
}

[AbilityTrigger]
public sealed class ChanceOnTakingDamageComponent : IComponent
{
    public float Damage;
    public DamageSource DamageSource;
}

[AbilityTrigger]
public sealed class ChanceOnUnitBecomeCorpse : IComponent { public int UnitId; }

[AbilityTrigger]
public sealed class ChanceOnUnitCastComponent : IComponent { public int AbilityId; }

[AbilityTrigger]
public sealed class ChanceOnUnitDeathComponent : IComponent { public int UnitId; }

[AbilityTrigger]
public sealed class HpChangedComponent : IComponent;

/// <summary>The player fired the ability by hand.</summary>
[AbilityTrigger]
public sealed class ManualComponent : IComponent;

/// <summary>The abilities chosen to fire.</summary>
[AbilityTrigger]
public sealed class ResolvedAbilitiesComponent : IComponent { public List<int> List = null!; }
