using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Tyrmoria.LocalServer;

/// <summary>All players and neighbours, with what lists show of them.</summary>
public sealed class People(Database database)
{
    const string Columns = "id, name, avatar, level, rating, power, guild, title";

    public Person? Find(string id) => database.Query($"select {Columns} from people where id = $1", Read, id).FirstOrDefault();

    /// <summary>
    /// Whether another player has this name, however it is written, or one that looks so similar that nobody could tell the two apart in a chat.
    /// </summary>
    public bool IsTaken(string name, string exceptBy) =>
        database.Scalar("select 1 from people where (known_as = $1 or name = $2 collate nocase) and id <> $3", ShownNames.AsRead(name), name, exceptBy)
            is not null;

    /// <summary>The people with these ids, the best in the Arena first.</summary>
    public List<Person> Those(IEnumerable<string> ids) =>
        database.Query($"select {Columns} from people where id in (select value from json_each($1)) order by rating desc, id",
            Read, JsonSerializer.Serialize(ids));

    /// <summary>The people who have a rating in the Arena, the best first.</summary>
    public List<Person> ByRating(int most = int.MaxValue) =>
        database.Query($"select {Columns} from people where rating >= 0 order by rating desc, id limit $1", Read, most);

    /// <summary>How many people are before this one in the order of <see cref="ByRating"/>.</summary>
    public int CountBefore(Person person) =>
        (int)(long)database.Scalar("select (select count(*) from people where rating > $1) + (select count(*) from people where rating = $1 and id < $2)",
            person.Rating, person.Id)!;

    /// <summary>
    /// Players who have changed their defence, and may be offered as opponents. On either side of the rating it returns the nearest ones of all players, of
    /// those whose power is between <paramref name="even"/> and <paramref name="strong"/>, and of the weak ones below or the strong ones above. It also returns
    /// the players with the least power.
    /// </summary>
    public List<Person> Defenders(int rating, double weak, double even, double strong, int ofEach)
    {
        const string Above = "select id from (select id from people where defended = 1 and rating > $1",
            Below = "select id from (select id from people where defended = 1 and rating between 0 and $1",
            Nearest = "order by rating, id limit $5)", NearestBelow = "order by rating desc, id limit $5)";
        return database.Query($"""
            select {Columns} from people where id in (
                {Above} {Nearest} union {Below} {NearestBelow}
                union {Above} and power > $3 and power < $4 {Nearest} union {Below} and power > $3 and power < $4 {NearestBelow}
                union {Above} and power >= $4 {Nearest} union {Below} and power <= $2 {NearestBelow}
                union select id from (select id from people where defended = 1 and rating >= 0 order by power, id limit $5))
            """, Read, rating, weak, even, strong, ofEach);
    }

    /// <summary>The people who have collected most in a season of the Hall of Fame.</summary>
    /// <param name="next">the start of the season after it: players who have played since then have stored the points of both</param>
    public List<(Person Person, int Points)> ByRenown(DateTime season, DateTime next, int most) => database.Query($"""
        select * from (select {Columns}, renown as points from people where season = $1 and renown > 0 order by renown desc, id limit $3)
        union all select * from (select {Columns}, last_renown from people where season = $2 and last_renown > 0 order by last_renown desc, id limit $3)
        order by points desc, id limit $3
        """, static row => (Read(row), row.GetInt32(8)), season.Ticks, next.Ticks, most);

    /// <summary>How many people are before one with so many points in that order.</summary>
    public int CountBefore(string id, int points, DateTime season, DateTime next) => (int)(long)database.Scalar("""
        select (select count(*) from people where season = $1 and renown > $3) + (select count(*) from people where season = $1 and renown = $3 and id < $4)
            + (select count(*) from people where season = $2 and last_renown > $3)
            + (select count(*) from people where season = $2 and last_renown = $3 and id < $4)
        """, season.Ticks, next.Ticks, points, id)!;

    /// <summary>The members of a guild.</summary>
    public List<Person> InGuild(string guildId) => database.Query($"select {Columns} from people where guild = $1 order by level desc, id", Read, guildId);

    internal void ShowAccount(string id, string name, string avatar, int level, double power, string title) => database.Run(
        "insert into people(id, name, known_as, avatar, level, power, title) values($1, $2, $3, $4, $5, $6, $7) "
        + "on conflict(id) do update set name = $2, known_as = $3, avatar = $4, level = $5, power = $6, title = $7",
        id, name, ShownNames.AsRead(name), avatar, level, power, title);

    internal void ShowArena(string id, int rating, bool hasDefence) =>
        database.Run("insert into people(id, rating, defended) values($1, $2, $3) on conflict(id) do update set rating = $2, defended = $3",
            id, rating, hasDefence);
    internal void ShowRenown(string id, DateTime season, int points, int last) => database.Run(
        "insert into people(id, season, renown, last_renown) values($1, $2, $3, $4) on conflict(id) do update set season = $2, renown = $3, last_renown = $4",
        id, season.Ticks, points, last);
    internal void ShowGuild(string id, string guild) =>
        database.Run("insert into people(id, guild) values($1, $2) on conflict(id) do update set guild = $2", id, guild);

    static Person Read(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt32(3), row.GetInt32(4), row.GetDouble(5), row.GetString(6),
            row.GetString(7));
}

partial class ActionContext
{
    public People People
    {
        get
        {
            // Lists must contain the neighbours with their guilds. Both are created when the guilds are first used.
            _ = World.Guilds;
            return world.People;
        }
    }
}
