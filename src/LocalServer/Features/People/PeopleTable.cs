using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>
/// A table of what lists show of each player, and of the values by which they choose and sort. Rankings, opponents and guild members need dozens of players
/// among thousands; reading the documents of all these players would take too long.
/// </summary>
sealed class PeopleTable : Tables
{
    public override string Name => "people";
    public override IReadOnlyList<Action<Database>> Steps => [Begin, Compare, Entitle, TellApart];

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

    static void Entitle(Database database) => database.Script("alter table people add column title text not null default '';");

    /// <summary>Names that only look the same count as one name now. Existing names stay.</summary>
    static void TellApart(Database database)
    {
        foreach ((string id, string name) in database.Query("select id, name from people", static row => (row.GetString(0), row.GetString(1))))
            database.Run("update people set known_as = $2 where id = $1", id, ShownNames.AsRead(name));
    }

    /// <summary>Adds columns for opponents and seasons. Without them the documents of all players had to be read for each list.</summary>
    static void Compare(Database database)
    {
        database.Script("""
            alter table people add column defended integer not null default 0;
            alter table people add column season integer not null default 0;
            alter table people add column renown integer not null default 0;
            alter table people add column last_renown integer not null default 0;
            create index people_to_fight on people(defended, rating);
            create index people_by_renown on people(season, renown desc);
            create index people_by_last_renown on people(season, last_renown desc);
            update people set defended = 1 where id in (select owner from parts where name = 'arena'
                and json_valid(cast(document as text)) and json_extract(cast(document as text), '$.HasDefence'));
            """);
        foreach ((string owner, byte[] document) in database.Query("select owner, document from parts where name = 'renown'",
            static row => (row.GetString(0), row.GetFieldValue<byte[]>(1))))
        {
            // A part that can't be read begins anew when its player comes back.
            try
            {
                RenownState renown = (RenownState)StoredDocument.Read(typeof(RenownState), document)!;
                database.Run("update people set season = $2, renown = $3, last_renown = $4 where id = $1",
                    owner, renown.Season.Ticks, renown.Points, renown.LastPoints);
            }
            catch (JsonException) { }
        }
    }
}

/// <summary>
/// What lists show of a player, with the power of the defending squad. Players without a rating in the Arena have -1, those without a guild an empty id.
/// </summary>
public sealed record Person(string Id, string Name, string AvatarId, int Level, int Rating, double Power, string GuildId, string TitleId);

/// <summary>
/// A part of a player from which lists show something. <see cref="Show"/> is called whenever the part was stored, so features needn't update the lists
/// themselves.
/// </summary>
interface IShownInLists
{
    /// <summary>Writes its columns of the player's row.</summary>
    void Show(People people, string player);
}
