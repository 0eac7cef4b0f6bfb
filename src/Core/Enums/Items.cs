namespace Tyrmoria.Core;

/// <summary>The slot that an item is worn in.</summary>
public enum EquipmentType { Unknown = -1, Head, Hands, Body, Legs, Weapon, Amulet, Count }

/// <summary>In order of worth. The balance and the server number qualities in other ways.</summary>
public enum ItemQuality { None = -1, Common, Uncommon, VeryUncommon, Rare, Epic, BossT1, Legendary, BossT2, Count }

public enum MaterialType
{
    Unknown = -1, Gem, Bottle, Sand, Scroll, Dust, Soul, Puzzle, GuildCoin, GuildKey, EnergyRefreshTicket,
    EnergyConsumeTicket, Ore, BossToken, PvpToken, SiegeToken, SoulStone, EventAlchemyReagentDust,
    EventAlchemyReagentScroll, EventAlchemyReagentEquip, EventAlchemyReagentLegendary, EventFieldOfDreamsHammer, Gold,
    Crystals, AwakeSoul, Experience, UnitLevelingDust, Unit, VortanRune, GuildLevelCoin, HeroEssence, TowerCoin
}

/// <summary>What a loot table can give, as a single word.</summary>
public enum LootItemType { OnlySouls, OnlyWeapons, OnlyEquipment, SingleMaterial, SingleSoul, Unknown }

public enum LootboxSize { Small, Medium, Big }
