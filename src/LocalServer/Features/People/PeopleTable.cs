namespace Tyrmoria.LocalServer;

/// <summary>
/// What lists of players show of somebody, in a table of its own: rankings, opponents and members ask for dozens of people at
/// once, and must not open their documents for it.
/// </summary>
sealed class PeopleTable : Tables
{
    public override string Name => "people";
    public override IReadOnlyList<Action<Database>> Steps => [Begin];

    static void Begin(Database database) => database.Script("""
        create table people(id text primary key, name text not null default '', known_as text not null default '', avatar text not null default '',
            level integer not null default 1, rating integer not null default -1, power real not null default 0, guild text not null default '') without rowid;
        create index people_by_name on people(known_as);
        create index people_by_rating on people(rating);
        create index people_by_guild on people(guild);
        insert into people(id, name, known_as, avatar, level)
            select owner, json_extract(t, '$.Name'), lower(json_extract(t, '$.Name')), json_extract(t, '$.AvatarId'), json_extract(t, '$.Level')
            from (select owner, cast(document as text) t from parts where name = 'account') where json_valid(t) and json_extract(t, '$.Name') is not null;
        update people set rating = coalesce((select json_extract(cast(document as text), '$.Rating') from parts where owner = id and name = 'arena'), -1);
        """);
}

/// <summary>Somebody, as a list shows him, with the power of all his heroes. Who never fought in the Arena has the rating -1, who is in no guild an empty one.</summary>
public sealed record Person(string Id, string Name, string AvatarId, int Level, int Rating, double Power, string GuildId);

/// <summary>
/// A part of a player of which lists show something. It is asked whenever it was stored, so nobody has to think of the lists.
/// </summary>
interface IShownInLists
{
    /// <summary>Writes its columns of the player's row.</summary>
    void Show(People people, string player);
}
