namespace Tyrmoria.LocalServer;

/// <summary>Nothing is wrong with the players' file, but this game is too old for it.</summary>
public sealed class NewerFileException(string message) : Exception(message);

/// <summary>
/// Tables of one feature, for things that grow without end, such as letters, battles and chat. The file knows how many steps
/// of each feature it has seen; the others are taken when it is opened. A class like this is found by itself.
/// </summary>
public abstract class Tables
{
    /// <summary>Files with a list of versions; older ones counted only the players' tables, here.</summary>
    const long VersionsInTable = 2;

    /// <summary>Stays the same for good: the file remembers it.</summary>
    public abstract string Name { get; }

    /// <summary>From nothing to today's tables. A step that players may have taken is never changed; the next one mends it.</summary>
    public abstract IReadOnlyList<Action<Database>> Steps { get; }

    internal static void BringUpToDate(Database database) => database.Transact(() =>
    {
        long layout = (long)database.Scalar("pragma user_version")!;
        if (layout > VersionsInTable) throw Newer();
        if (layout < VersionsInTable)
        {
            database.Script($"create table versions(name text primary key, step integer not null) without rowid; pragma user_version = {VersionsInTable};");
            database.Run("insert into versions values($1, $2)", PlayerTables.FileName, layout);
        }
        foreach (Tables tables in FeatureCatalogue.Tables)
        {
            long taken = (long)(database.Scalar("select step from versions where name = $1", tables.Name) ?? 0L);
            if (taken > tables.Steps.Count) throw Newer();
            if (taken == tables.Steps.Count) continue;
            foreach (Action<Database> step in tables.Steps.Skip((int)taken)) step(database);
            database.Run("insert or replace into versions values($1, $2)", tables.Name, tables.Steps.Count);
        }
    });

    static NewerFileException Newer() => new("the players' file was written by a newer version of the game");
}
