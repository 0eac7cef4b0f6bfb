namespace Tyrmoria.Core;

// Conditions for the units that an ability reaches: each enumeration is one property of a unit.

public enum AbilityEffectSubjectType { AnyUnit, Hero, Mob, Boss, BossOrHero, BigBoss, NonBigBoss }

public enum AbilityEffectSubjectStatusType { Alive, Dead, Any }

public enum AbilityEffectSubjectAffiliationType { Ally, Enemy, Any }

public enum AbilityEffectSubjectConditionType { AnyUnit, Self, CurrentTarget, TriggeredUnit, NotTriggeredUnit }

public enum AbilityEffectBuffAttribute { Any, Hp, Atk, Def, Acc, Fort, CritChance, CritMult, AttackSpeed, MoveSpeed }

public enum AbilityConditionState
{
    NotFullHp, HpBelow, Hot, Dot, Buff, Debuff, Summon, Stun, Silence, Taunt, Sleep, Block, Dodge, Shield, Fear, Vampirism
}

/// <summary>Which units come first when more of them qualify than the ability reaches.</summary>
public enum AbilityEffectSubjectPriorityType
{
    Random, Nearest, Farthest, MinFullHp, MaxFullHp, MinHp, MaxHp, MinPower, MaxPower, MinDps, MaxDps, MinAcc, MaxAcc,
    MinDef, MaxDef, MinFort, MaxFort, MinCrit, MaxCrit, MinAs, MaxAs, MinMultPower, MaxMultPower
}
