using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The sample player's evening in the Arena: a season with all leagues, opponents, past fights and the Hall of Fame.</summary>
static class SampleArena
{
    const string Start = "2026-05-11T08:00:00Z", End = "2026-05-24T20:00:00Z", Next = "2026-05-25T08:00:00Z";

    sealed record Somebody(string Name, string Avatar, int Level, int Rating, string[] Heroes);

    static readonly Somebody[] s_People =
    [
        new("Old Bramble", "avatar_hedgehog", 24, 1190, ["tolk", "benna", "osric", "wil"]),
        new("Nightjar", "edge", 26, 1240, ["edge", "saril", "adela", "tolk", "maren"]),
        new("Mira of the Fen", "saril", 27, 1301, ["saril", "fennu", "ragga", "durgo", "osric"]),
        new("<b>Ironwill</b>", "borrik", 31, 1342, ["borrik", "maren", "ragga", "fennu", "saril"]),
        new("Wilhelmina Snow", "nobody", 60, 1990, ["maren", "ragga", "borrik", "edge", "saril"]),
    ];

    /// <summary>Loads the sample player and scripted replies of the server.</summary>
    /// <param name="rating">-1: the player has no league yet</param>
    /// <param name="answers">replies that replace the usual ones</param>
    public static ScriptedLine Enter(int rating = 1284, int opponents = 5, Action<JsonObject>? change = null,
        (string Action, Func<JsonObject, JsonObject?> Reply)[]? answers = null)
    {
        PvpManager.Instance.Reset();
        ScriptedLine line = ScriptedLine.Use([
            ("PVP.SEASON", static _ => Season()), ("PVP.SEASON.BRACKETS", static _ => Brackets()), ("PVP.TICKETS", static _ => []),
            ("PVP.LIST", _ => Opponents(rating, opponents)), ("PVP.LIST.REFRESH", _ => Opponents(rating, opponents)),
            ("PVP.BATTLE.START.PRECHECK", static _ => []), ("PVP.BATTLE.REVENGE.PRECHECK", static _ => []),
            ("PVP.HISTORY", static _ => History()), ("PVP.HISTORY.DETAILS", static _ => new() { ["code"] = ErrorCode.NobodyWatched }),
            ("PVP.HISTORY.REVENGE", static _ => new() { ["opponent"] = Person(2) }),
            ("RATINGS.SEASON.PVP", static _ => Ratings("rating")), ("RATINGS.SEASON.XP", static _ => Ratings("season_xp")),
            ("GUILDS.INFO", static _ => new() { ["code"] = ErrorCode.NoSuchGuild }), ("GUILDS.BOSS.RATINGS.GLOBAL", static _ => SampleBosses.Leaders()),
            ("GUILDS.BOSS.RATINGS.RECENT", static _ => SampleBosses.Leaders(3)), ("PROFILE.CARD", static _ => Person(1)), .. answers ?? []]);
        SamplePlayer.Enter(told =>
        {
            told["pvp_rank"] = rating;
            change?.Invoke(told);
        });
        PvpManager.Instance.TryUpdateSeasonInfo();
        return line;
    }

    public static JsonObject Person(int index)
    {
        (string name, string avatar, int level, int rating, string[] heroes) = s_People[index];
        return new JsonObject
        {
            ["is_neighbour"] = true, ["id"] = $"person-{index}", ["player_name"] = name, ["avatar_id"] = FixedIds.Of(avatar), ["level"] = level,
            ["support_id"] = 100245 + index, ["pvp_rank"] = rating, ["guild_name"] = index % 2 == 0 ? "Night Owls" : "",
            ["units"] = List(heroes, (hero, _) => new()
            {
                ["id"] = $"{index}-{hero}", ["reference_id"] = FixedIds.Of(hero), ["level"] = level, ["rank"] = 3, ["base_attack_level"] = 2,
                ["abilities"] = new JsonArray(new JsonObject { ["type"] = 0, ["level"] = 3 },
                    new JsonObject { ["type"] = 1, ["level"] = 2 }, new JsonObject { ["type"] = 2, ["level"] = 2 }),
            }),
            ["equipments"] = new JsonArray(),
            ["army"] = new JsonObject { ["units"] = List(heroes, (hero, place) => new() { ["hero_id"] = $"{index}-{hero}", ["squad_index"] = place }) },
        };
    }

    static JsonArray List<T>(IEnumerable<T> items, Func<T, int, JsonObject> tell) => [.. items.Select((item, index) => (JsonNode)tell(item, index))];

    static JsonObject Times() => new() { ["current_season_start"] = Start, ["current_season_end"] = End, ["next_season_start"] = Next };

    /// <param name="told">a reply that contains the times of the season</param>
    public static void BeginNextSeason(JsonObject told) => (told["current_season_start"], told["current_season_end"], told["next_season_start"]) =
        (Next, "2026-06-07T20:00:00Z", "2026-06-08T08:00:00Z");

    public static JsonObject Season()
    {
        JsonObject told = Times();
        told["leaders"] = List(Enumerable.Range(0, 3), static (_, place) => new()
        {
            ["position"] = place + 1, ["rating"] = 2410 - place * 90, ["avatar_id"] = FixedIds.Of(s_People[place + 1].Avatar),
            ["level"] = 58 - place, ["player_name"] = s_People[place + 1].Name, ["player_guild"] = "Five More Minutes",
        });
        return told;
    }

    static JsonObject Opponents(int rating, int count) => new()
    {
        ["pvp_rank"] = rating, ["qualify_progress"] = 0.34, ["opponents_refreshed"] = true,
        ["refresh"] = new JsonObject { ["amount"] = 1, ["timestamp"] = "2026-05-14T17:30:00Z" },
        ["opponents"] = List(Enumerable.Range(0, count), static (index, _) => Person(index)),
    };

    /// <summary>Seven leagues, five of them with three divisions.</summary>
    public static JsonObject Brackets()
    {
        JsonArray brackets = [];
        string[] leagues = ["copper", "silver", "gold", "platinum", "crystal", "ember", "crown"];
        for (int league = 0; league < leagues.Length; league++)
            for (int division = league < 5 ? 3 : 0; division >= (league < 5 ? 1 : 0); division--)
            {
                int number = brackets.Count + 1;
                brackets.Add(Pays(new()
                {
                    ["name"] = division > 0 ? $"league_{leagues[league]}_{division}" : $"league_{leagues[league]}",
                    ["league"] = league, ["division"] = division, ["number"] = number, ["min_mmr"] = number == 1 ? 1 : 780 + number * 70
                }, number));
            }
        return new()
        {
            ["bracket_rewards"] = brackets,
            ["leader_rewards"] = List(Enumerable.Range(1, 3), static (place, _) => Pays(new() { ["name"] = "league_leader", ["position"] = place }, 21 - place))
        };
    }

    static JsonObject Pays(JsonObject told, int number)
    {
        (told["daily_gold"], told["daily_crystals"], told["season_gold"], told["season_crystals"]) =
            (150 + number * 80, number / 7, number * 900, 8 + number * 2);
        Put("daily_material_1", "laurel", 1 + number / 3);
        Put("daily_material_2", null, 0);
        Put("season_material_1", "laurel", 8 + number * 2);
        Put("season_material_2", number > 3 ? "guild_stone" : "iron_dust", 1 + number / 4);
        Put("season_material_3", number > 3 ? "iron_dust" : null, number > 3 ? 6 + number : 0);
        return told;

        void Put(string key, string? material, int amount) => (told[key], told[$"{key}_amount"]) = (material is null ? null : FixedIds.Of(material), amount);
    }

    static JsonObject History() => new()
    {
        ["battles"] = List(Enumerable.Range(0, 9), static (index, _) =>
        {
            bool isAttack = index % 3 != 1, isWon = index % 4 is 0 or 3;
            Somebody opponent = s_People[index % s_People.Length];
            JsonObject told = new()
            {
                ["battle_id"] = $"fight-{index}", ["result"] = isWon ? 1 : -1, ["rating"] = isWon ? 22 : -11,
                ["type"] = isAttack ? "attack" : "defense", ["qualified"] = true, ["battle_timestamp"] = $"2026-05-{14 - index:00}T1{index}:12:40Z",
                ["opponent_name"] = opponent.Name, ["opponent_avatar_id"] = FixedIds.Of(opponent.Avatar),
                ["pvp_rating"] = opponent.Rating, ["season_id"] = index < 4 ? "9" : "8",
            };
            if (!isAttack && !isWon) told["revenge"] = index > 2;
            return told;
        }),
    };

    public static JsonObject Ratings(string value)
    {
        JsonObject told = Times();
        told["leaders"] = List(Enumerable.Range(0, 12), (index, _) =>
        {
            Somebody one = s_People[index % s_People.Length];
            return new()
            {
                ["is_neighbour"] = true, ["rank"] = index + 1, ["id"] = $"person-{index}", ["name"] = one.Name, ["avatar_id"] = FixedIds.Of(one.Avatar),
                ["guild_name"] = index % 2 == 0 ? "Night Owls" : "", ["rating"] = 2100 - index * 110, [value] = 2100 - index * 110
            };
        });
        told["previous_leaders"] = List(Enumerable.Range(0, 3),
            (index, _) => new() { ["id"] = $"person-{index}", ["name"] = s_People[index].Name, [value] = 2300 - index * 45, ["position"] = index + 1 });
        told["own"] = new JsonObject
        {
            ["rank"] = 148, ["id"] = PlayerProfile.Instance.ProfileId, ["name"] = "Linnet", ["avatar_id"] = FixedIds.Of(s_People[0].Avatar),
            ["guild_name"] = "Five More Minutes", ["rating"] = 640, [value] = 640
        };
        return told;
    }
}
