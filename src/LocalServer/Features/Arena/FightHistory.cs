using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Tyrmoria.LocalServer;

sealed class FightTables : Tables
{
    public override string Name => "arena";
    public override IReadOnlyList<Action<Database>> Steps => [Begin];

    static void Begin(Database database) => database.Script("""
        create table arena_fights(id text primary key, player text not null, at integer not null, attacked integer not null, won integer not null,
            rating integer not null, qualified integer not null, opponent text not null, revenged integer not null default 0,
            season text not null, details text);
        create index arena_fights_of_player on arena_fights(player, at);
        """);
}

/// <param name="HasAttacked">whether the player began it</param>
/// <param name="Rating">by how much the player's rating changed</param>
/// <param name="Details">what happened in the fight; null if nothing was recorded</param>
sealed record PastFight(string Id, DateTime Time, bool HasAttacked, bool IsWon, int Rating,
    bool IsQualified, string OpponentId, bool IsRevenged, string SeasonId, string? Details)
{
    /// <summary>A player who was attacked and has lost may take revenge.</summary>
    public bool AllowsRevenge => !HasAttacked && !IsWon;
}

/// <summary>The last fights of all players in the Arena.</summary>
static class FightHistory
{
    const int MostKept = 50, LongestDetails = 64 << 10;
    const string Columns = "id, at, attacked, won, rating, qualified, opponent, revenged, season, details";

    public static void Add(Database database, string player, PastFight fight)
    {
        database.Run("insert into arena_fights(player, id, at, attacked, won, rating, qualified, "
            + "opponent, season, details) values($1, $2, $3, $4, $5, $6, $7, $8, $9, $10)",
            player, fight.Id, fight.Time.Ticks, fight.HasAttacked, fight.IsWon, fight.Rating,
            fight.IsQualified, fight.OpponentId, fight.SeasonId, (object?)fight.Details ?? DBNull.Value);
        database.Run("delete from arena_fights where player = $1 and id not in (select id from arena_fights where player = $1 order by at desc limit $2)",
            player, MostKept);
    }

    /// <summary>Details that are longer than those of any real fight aren't stored.</summary>
    public static string? Shorten(string details) => details.Length <= LongestDetails ? details : null;

    public static List<PastFight> Of(Database database, string player) =>
        database.Query($"select {Columns} from arena_fights where player = $1 order by at desc", Read, player);

    public static PastFight? Find(Database database, string player, string id) =>
        database.Query($"select {Columns} from arena_fights where player = $1 and id = $2", Read, player, id).FirstOrDefault();

    public static void MarkRevenged(Database database, string id, bool isRevenged = true) =>
        database.Run("update arena_fights set revenged = $2 where id = $1", id, isRevenged);

    static PastFight Read(SqliteDataReader row) => new(row.GetString(0), new DateTime(row.GetInt64(1), DateTimeKind.Utc), row.GetBoolean(2), row.GetBoolean(3),
        row.GetInt32(4), row.GetBoolean(5), row.GetString(6), row.GetBoolean(7), row.GetString(8), row.IsDBNull(9) ? null : row.GetString(9));

    [Answers("PVP.HISTORY")]
    public static JsonObject List(ActionContext context) => new()
    {
        ["battles"] = Wire.List(Of(context.Database, context.Player.Id), fight =>
        {
            Person? opponent = context.People.Find(fight.OpponentId);
            JsonObject told = new()
            {
                ["battle_id"] = fight.Id,
                ["result"] = fight.IsWon ? 1 : -1,
                ["rating"] = fight.Rating,
                ["type"] = fight.HasAttacked ? "attack" : "defense",
                ["qualified"] = fight.IsQualified,
                ["battle_timestamp"] = Wire.Time(fight.Time),
                ["opponent_name"] = opponent?.Name,
                ["opponent_avatar_id"] = opponent?.AvatarId,
                ["pvp_rating"] = opponent?.Rating ?? -1,
                ["season_id"] = fight.SeasonId,
            };
            if (fight.AllowsRevenge) told["revenge"] = fight.IsRevenged;
            return told;
        }),
    };

    [Answers("PVP.HISTORY.DETAILS")]
    public static JsonObject Details(ActionContext context)
    {
        PastFight fight = Find(context.Database, context.Player.Id, context.Payload.Text("battle_id"))
            ?? throw new RefusedException(ErrorCode.UnknownFight, "nobody remembers this fight");
        return new JsonObject
        {
            ["battle"] = fight.Details is { } details ? JsonNode.Parse(details)
                : throw new RefusedException(ErrorCode.NobodyWatched, "nobody watched this fight")
        };
    }

    [Answers("PVP.HISTORY.REVENGE")]
    public static JsonObject Revenge(ActionContext context) => new() { ["opponent"] = PlayerCard.Of(context, context.Other(ToAnswer(context).OpponentId)) };

    /// <summary>The fight that the payload names. The request is refused if the player may not take revenge for it.</summary>
    public static PastFight ToAnswer(ActionContext context)
    {
        ArenaActions.CheckSeason(context);
        PastFight? fight = Find(context.Database, context.Player.Id, context.Payload.Text("battle_id"));
        if (fight is not { AllowsRevenge: true }) throw new RefusedException(ErrorCode.NobodyWatched, "there is nothing to answer");
        return fight.IsRevenged ? throw new RefusedException(ErrorCode.AlreadyRevenged, "this fight was answered before") : fight;
    }
}
