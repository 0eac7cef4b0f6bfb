using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>The tables number the same things in different ways. Each way stands here once; sources only use names.</summary>
static class Numbering
{
    static readonly ItemQuality[] s_Equipment =
        [ItemQuality.Common, ItemQuality.Uncommon, ItemQuality.Rare, ItemQuality.Epic, ItemQuality.Legendary, ItemQuality.VeryUncommon, ItemQuality.BossT1, ItemQuality.BossT2];

    static readonly SoulStoneType[] s_SoulStones =
        [SoulStoneType.Arena, SoulStoneType.Vortan, SoulStoneType.Dungeon, SoulStoneType.WorldBoss, SoulStoneType.Guild];

    static readonly string[] s_Weekdays = ["Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"];

    public static int OfEquipment(ItemQuality quality) => Array.IndexOf(s_Equipment, quality);

    /// <summary>Materials count from 1, so that 0 is no quality.</summary>
    public static int OfMaterial(ItemQuality quality) => Array.IndexOf(s_Equipment, quality) + 1;

    public static int OfSoulStone(SoulStoneType stone) => Array.IndexOf(s_SoulStones, stone);

    /// <summary>The days on which a dungeon is open, from 1 for Monday. (Its free attempts are listed from Sunday.)</summary>
    public static JsonArray OfDays(JsonNode? days) => new([.. days!.AsArray().Select(static day =>
        (JsonNode)(Array.IndexOf(s_Weekdays, (string)day!) is >= 0 and int at ? at + 1 : throw new BalanceSourceException(day!.GetPath(), $"'{day}' is no day")))]);

    /// <summary>The quality that a hero's souls and card are shown in.</summary>
    public static ItemQuality OfHero(Rarity rarity) => rarity switch
    {
        Rarity.Common => ItemQuality.Common,
        Rarity.Uncommon => ItemQuality.Uncommon,
        Rarity.Rare => ItemQuality.Rare,
        Rarity.Epic => ItemQuality.Epic,
        _ => ItemQuality.Legendary
    };
}
