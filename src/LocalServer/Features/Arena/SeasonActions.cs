using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The season, its leagues and who leads it.</summary>
static class SeasonActions
{
    [Answers("PVP.SEASON")]
    public static JsonObject Tell(ActionContext context)
    {
        JsonObject told = Times(context.Now);
        told["leaders"] = Wire.List(Leaders(context).Index(), place => new JsonObject
        {
            ["position"] = place.Index + 1,
            ["rating"] = place.Item.Rating,
            ["avatar_id"] = place.Item.AvatarId,
            ["level"] = place.Item.Level,
            ["player_name"] = place.Item.Name,
            ["player_guild"] = context.GuildName(place.Item.GuildId),
        });
        return told;
    }

    public static JsonObject Times(DateTime now)
    {
        Season season = ArenaRules.SeasonAt(now);
        return new JsonObject
        {
            ["current_season_start"] = Wire.Time(season.Start), ["current_season_end"] = Wire.Time(season.End), ["next_season_start"] = Wire.Time(season.Next),
        };
    }

    /// <summary>The players on the first places. All of them are in the highest league.</summary>
    public static List<Person> Leaders(ActionContext context) =>
        [.. context.People.ByRating(ArenaRules.Leaders.Length).Where(static person => person.Rating >= ArenaRules.Brackets[^1].From)];

    [Answers("PVP.SEASON.BRACKETS")]
    public static JsonObject Brackets(ActionContext context) => new()
    {
        ["bracket_rewards"] = Wire.List(ArenaRules.Brackets, Tell),
        ["leader_rewards"] = Wire.List(ArenaRules.Leaders, Tell),
    };

    static JsonObject Tell(Bracket bracket)
    {
        JsonObject told = new()
        {
            ["name"] = bracket.Name, ["league"] = bracket.League, ["division"] = bracket.Division, ["number"] = bracket.Number, ["min_mmr"] = bracket.From
        };
        if (bracket.Position > 0) told["position"] = bracket.Position;
        if (bracket.Chest is not null) told["progress_lootbox"] = bracket.Chest;
        Put("daily", bracket.Daily, 2);
        Put("season", bracket.Season, 3);
        return told;

        void Put(string when, string[] words, int materials)
        {
            Gift gift = Gift.Of(words, new Random(0));
            (told[$"{when}_gold"], told[$"{when}_crystals"]) = (gift.Gold, gift.Crystals);
            for (int i = 0; i < materials; i++)
            {
                (string? id, int amount) = gift.Materials.ElementAtOrDefault(i);
                (told[$"{when}_material_{i + 1}"], told[$"{when}_material_{i + 1}_amount"]) = (id, amount);
            }
        }
    }
}
