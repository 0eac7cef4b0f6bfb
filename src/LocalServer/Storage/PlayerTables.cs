using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The players, the data that each feature stores for them, and the latest replies that they got.</summary>
sealed class PlayerTables : Tables
{
    public const string FileName = "players";

    public override string Name => FileName;
    public override IReadOnlyList<Action<Database>> Steps => [Begin, SplitStates, AddKeys, KeepLatestAnswers];

    static void Begin(Database database) => database.Script("""
        create table players(id text primary key, identity text not null unique, support integer not null unique,
            sequence integer not null default 0, state blob not null);
        create table sessions(token text primary key, player text not null references players(id), used integer not null, replaced integer not null default 0);
        create index sessions_of_player on sessions(player);
        create table answers(player text not null, sequence integer not null, signature text not null, status integer not null,
            body blob not null, primary key(player, sequence)) without rowid;
        """);

    /// <summary>A player was one document. Now each feature has its own, and only what changed is written.</summary>
    static void SplitStates(Database database)
    {
        database.Script("""
            create table parts(owner text not null, name text not null, document blob not null, unique(owner, name));
            create table records(owner text not null, name text not null, id text not null, document blob not null, unique(owner, name, id));
            alter table players add column created integer not null default 0;
            alter table players add column seen integer not null default 0;
            """);
        // The properties of each part. A second name is the one that the property had in the old document.
        (string Part, string[] Keys)[] parts =
        [
            ("account", ["Name", "RenameStep", "AvatarId", "Avatars", "Level", "Experience", "HeroesPower"]),
            ("purse", ["Gold", "Crystals", "Materials"]),
            ("heroes", ["EverOwned", "Slots HeroSlots", "SlotsStep HeroSlotsStep"]),
            ("armies", ["Armies"]),
            ("items", []),
            ("campaign", ["Missions", "Battle"]),
            ("tutorial", ["Stages Tutorial"]),
            ("castle", ["Repaired"]),
            ("mine", ["Level MineLevel", "Since MineSince"]),
            ("badges", ["New Badges"]),
        ];
        foreach ((string id, byte[] state) in database.Query("select id, state from players", static row => (row.GetString(0), row.GetFieldValue<byte[]>(1))))
        {
            JsonObject whole = JsonNode.Parse(state)!.AsObject();
            foreach ((string part, string[] keys) in parts)
            {
                JsonObject document = [];
                foreach (string[] names in keys.Select(static key => key.Split(' ')))
                    if (whole.TryGetPropertyValue(names[^1], out JsonNode? value)) document[names[0]] = value?.DeepClone();
                database.Run("insert into parts values($1, $2, $3)", id, part, JsonSerializer.SerializeToUtf8Bytes(document));
            }
            foreach ((string records, string key) in ((string, string)[])[("heroes.Owned", "Heroes"), ("items.Equipment", "Equipment")])
                foreach ((string record, JsonNode? document) in whole[key]!.AsObject())
                    database.Run("insert into records values($1, $2, $3, $4)", id, records, record, JsonSerializer.SerializeToUtf8Bytes(document));
            long created = DateTime.Parse((string)whole["CreatedAt"]!, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal).Ticks;
            database.Run("update players set created = $2, seen = $2 where id = $1", id, created);
        }
        database.Script("alter table players drop column state;");
    }

    /// <summary>A player may take the castle to other machines: a key opens it there, and each machine gets an identity of its own.</summary>
    static void AddKeys(Database database) => database.Script("""
        alter table players add column key text;
        create unique index players_by_key on players(key);
        create table identities(identity text primary key, player text not null references players(id)) without rowid;
        """);

    /// <summary>
    /// A game repeats only its latest call. With one row for each player, storing a reply is a single write, and the row also tells the number of the next
    /// call.
    /// </summary>
    static void KeepLatestAnswers(Database database) => database.Script("""
        create table latest(player text primary key, sequence integer not null, told integer not null, signature text not null, status integer not null,
            body blob not null) without rowid;
        insert into latest select player, answers.sequence, seen, signature, status, body from answers
            join players on id = player and players.sequence = answers.sequence + 1;
        drop table answers;
        alter table latest rename to answers;
        alter table players drop column sequence;
        """);
}
