/*
 * Keeps chat lines in one SQLite table, keyed by a place string, and reads them back for one or
 * several places at once. The row id is the line's number and decides the order; times are stored
 * as UTC ticks and only limit or report. Adding a line also trims its place, so the table stays
 * bounded per place.
 */
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Tyrmoria.LocalServer;

sealed class ChatTables : Tables
{
    public override string Name => "chat";
    public override IReadOnlyList<Action<Database>> Steps => [Begin];

    /// <summary>
    /// With autoincrement an id isn't reused after its line is deleted, so a reader's remembered
    /// number stays valid.
    /// </summary>
    static void Begin(Database database) => database.Script("""
        create table chat_lines(id integer primary key autoincrement, place text not null, at integer not null, author text not null, words text not null);
        create index chat_lines_of_place on chat_lines(place, id);
        """);
}

sealed record ChatLine(long Number, DateTime Time, string AuthorId, string Words);

/// <summary>The stored lines. Each place keeps its last ones; the numbers of the lines rise over all places.</summary>
sealed class ChatLines(Database database)
{
    const int MostKept = 200;
    /// <summary>
    /// The places travel as one JSON array in $1, so further parameters start at $2.
    /// </summary>
    const string In = "place in (select value from json_each($1))";

    public void Add(string place, DateTime time, string author, string words)
    {
        database.Run("insert into chat_lines(place, at, author, words) values($1, $2, $3, $4)", place, time.Ticks, author, words);
        // Offset 200 from the newest finds the 201st line, which goes with all older ones. With
        // 200 or fewer, the subquery is null and nothing is deleted.
        database.Run("delete from chat_lines where place = $1 and id <= (select id from chat_lines where place = $1 order by id desc limit 1 offset $2)",
            place, MostKept);
    }

    /// <summary>The newest lines of these places, the oldest of them first.</summary>
    public List<ChatLine> Latest(string[] places, DateTime until, int skip, int limit)
    {
        List<ChatLine> lines = database.Query(
            $"select id, at, author, words from chat_lines where {In} and at <= $2 order by id desc limit $3 offset $4",
            Read, Names(places), until.Ticks, limit, skip);
        // Descending order made skip and limit count from the newest; callers take the last entry
        // as the highest number.
        lines.Reverse();
        return lines;
    }

    /// <summary>
    /// Oldest first, so a reader with more than the limit waiting continues from the last number
    /// without a gap.
    /// </summary>
    public List<ChatLine> After(string[] places, long number, int limit) => database.Query(
        $"select id, at, author, words from chat_lines where {In} and id > $2 order by id limit $3", Read, Names(places), number, limit);

    /// <summary>The time of the last line in these places.</summary>
    public DateTime LastIn(string[] places) =>
        new((long)database.Scalar($"select coalesce(max(at), 0) from chat_lines where {In}", Names(places))!, DateTimeKind.Utc);

    /// <summary>When this author last said anything.</summary>
    public DateTime LastOf(string author, DateTime until) =>
        new((long)database.Scalar("select coalesce(max(at), 0) from chat_lines where author = $1 and at <= $2", author, until.Ticks)!, DateTimeKind.Utc);

    static string Names(string[] places) => JsonSerializer.Serialize(places);

    static ChatLine Read(SqliteDataReader row) => new(row.GetInt64(0), new DateTime(row.GetInt64(1), DateTimeKind.Utc), row.GetString(2), row.GetString(3));
}
