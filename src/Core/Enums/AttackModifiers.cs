namespace Tyrmoria.Core;

/// <summary>The role of target that a unit prefers; numbered like <see cref="BattleRole"/>.</summary>
public enum AttackModifierClass { Any, Warrior, Tank, Support, Archer }

public enum AttackModifierAttributes
{
    Any, Farthest, Closest, MaxHp, MinHp, MaxAtk, MinAtk, MaxDef, MinDef, MaxDps, MinDps, MaxEhp, MinEhp
}
