using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>Words of the sources that have other values in the tables.</summary>
static class Numbering
{
    static readonly string[] s_Weekdays = ["Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"];

    /// <summary>The days on which a dungeon is open, from 1 for Monday. (Its free attempts are listed from Sunday.)</summary>
    public static JsonArray OfDays(JsonNode? days) => new([.. days.List().Select(static day =>
        (JsonNode)(Array.IndexOf(s_Weekdays, (string)day!) is >= 0 and int at ? at + 1
            : throw new BalanceSourceException(day!.Place(), $"'{day}' is no day")))]);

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
