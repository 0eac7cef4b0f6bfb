namespace Tyrmoria.Core;

/// <summary>The slot of an ability on its unit.</summary>
public enum AbilityType { Cast0, Cast1, Ultimate }

/// <summary>The slot that a trigger listens to; <see cref="AbilityType"/> with a word for all of them in front.</summary>
public enum AbilityTargetType { Any, Cast0, Cast1, CastUltimate }

public enum AbilityActivationType
{
    Passive, Interval, PercentHp, AttacksGiven, AttacksReceived, ChanceOnAttack, ChanceOnTakingDamage,
    ChanceOnReceivingAttack, DeprecatedChanceOnBlock, ChanceOnUnitCast, ChanceOnUnitDeath, ChanceOnUnitBecomeCorpse
}

public enum AbilityActivationAttackType { Any, Melee, Range }

public enum AbilityActivationAttackEventType { Hit, Crit }

public enum AbilityActivationDmgSource { Any, Attack, Ability }

public enum AbilityEffectShapeType { Point, Global, Circle, Cone, Rect, Chain }
