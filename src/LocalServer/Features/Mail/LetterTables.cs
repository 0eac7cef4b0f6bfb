namespace Tyrmoria.LocalServer;

sealed class LetterTables : Tables
{
    public override string Name => "letters";
    public override IReadOnlyList<Action<Database>> Steps => [Begin, ForgetClaimed, LiveLonger];

    /// <summary>A letter's number is also its place in the mailbox: a later one has a higher number.</summary>
    static void Begin(Database database) => database.Script("""
        create table letters(id integer primary key autoincrement, player text not null, reference text not null, created integer not null,
            gone integer not null, read integer not null default 0, saved integer not null default 0, claimed integer not null default 0,
            gift text not null, meta text);
        create index letters_of_player on letters(player, id);
        """);

    /// <summary>A letter was deleted when its gift was claimed, so no stored letter was ever marked as claimed.</summary>
    static void ForgetClaimed(Database database) => database.Script("alter table letters drop column claimed");

    /// <summary>A month was too short: players lost gifts and codes with letters that they wanted to read later.</summary>
    static void LiveLonger(Database database) => database.Run(
        "update letters set gone = created + $1 where gone - created = $2 and (gift <> $3 or reference like 'letter%')",
        TimeSpan.FromDays(365).Ticks, TimeSpan.FromDays(30).Ticks, Gift.Nothing.Write());
}
