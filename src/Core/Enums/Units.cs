namespace Tyrmoria.Core;

public enum UnitRace { Unknown = -1, Human, Elf, Dwarf, Vortan, Order, Count }

public enum Rarity { Common, Uncommon, Rare, Epic, Legendary }

public enum UnitKind { Soldier, Hero, CommonEnemy, BossEnemy, BigBoss }

public enum BattleRole { Unknown, Warrior, Tank, Support, Archer, Count }

public enum UnitAttackType { Melee, Ranged, None }

/// <summary>The size class that the battle derives a unit's collider from.</summary>
public enum UnitRadius { Big, Boss, BigBoss }

/// <summary>The attributes of a unit, which items and abilities change.</summary>
public enum AttributeType { Hp, Atk, Def, Acc, Fort, CritChance, CritMult, As, Ms, Mana }
