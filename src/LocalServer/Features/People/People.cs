using Microsoft.Data.Sqlite;

namespace Tyrmoria.LocalServer;

/// <summary>Everybody, neighbours and players alike, by what lists show of them.</summary>
public sealed class People(Database database)
{
    const string Columns = "id, name, avatar, level, rating, power, guild";

    public Person? Find(string id) => database.Query($"select {Columns} from people where id = $1", Read, id).FirstOrDefault();

    /// <summary>Case says nothing: "Suri" and "suri" could not be told apart in a chat.</summary>
    public bool IsTaken(string name, string exceptBy) =>
        database.Scalar("select 1 from people where known_as = $1 and id <> $2", KnownAs(name), exceptBy) is not null;

    public List<Person> All() => database.Query($"select {Columns} from people order by id", Read);

    /// <summary>Whoever has fought in the Arena, the best first.</summary>
    public List<Person> ByRating() => database.Query($"select {Columns} from people where rating >= 0 order by rating desc, id", Read);

    /// <summary>The members of a guild.</summary>
    public List<Person> InGuild(string guildId) => database.Query($"select {Columns} from people where guild = $1 order by level desc, id", Read, guildId);

    internal void ShowAccount(string id, string name, string avatar, int level, double power) => database.Run(
        "insert into people(id, name, known_as, avatar, level, power) values($1, $2, $3, $4, $5, $6) on conflict(id) do update set name = $2, known_as = $3, avatar = $4, level = $5, power = $6",
        id, name, KnownAs(name), avatar, level, power);

    internal void ShowRating(string id, int rating) => database.Run("insert into people(id, rating) values($1, $2) on conflict(id) do update set rating = $2", id, rating);
    internal void ShowGuild(string id, string guild) => database.Run("insert into people(id, guild) values($1, $2) on conflict(id) do update set guild = $2", id, guild);

    static string KnownAs(string name) => name.ToLowerInvariant();

    static Person Read(SqliteDataReader row) => new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt32(3), row.GetInt32(4), row.GetDouble(5), row.GetString(6));
}

partial class ActionContext
{
    public People People
    {
        get
        {
            // Whoever lists people wants the neighbours among them, with their guilds; they move in when somebody first asks.
            _ = World.Guilds;
            return world.People;
        }
    }
}
