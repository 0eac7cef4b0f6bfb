namespace Tyrmoria.LocalServer;

/// <summary>The players' file is fine, but was written by a newer version of the game.</summary>
public sealed class NewerFileException(string message) : Exception(message);

/// <summary>
/// The tables of one feature, for data that grows without end, such as letters, battles and chat. The file stores how many steps of each feature it has taken;
/// the missing ones are taken when it is opened. Subclasses are found by reflection.
/// </summary>
public abstract class Tables
{
    /// <summary>The version number of files that have a table of versions. In older files this number counted the steps of the players' tables.</summary>
    const long VersionsInTable = 2;

    /// <summary>Never changes, because the file stores it.</summary>
    public abstract string Name { get; }

    /// <summary>The steps from an empty file to today's tables. A step that players may have taken is never changed; a further step corrects it.</summary>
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
