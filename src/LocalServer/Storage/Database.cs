using System.Text;
using Microsoft.Data.Sqlite;
using Microsoft.Win32.SafeHandles;
using SQLitePCL;

namespace Tyrmoria.LocalServer;

/// <summary>One SQLite file: its opening, its transactions, and commands whose values are always parameters.</summary>
public sealed class Database : IDisposable
{
    const int DamagedFile = 11, ForeignFile = 26;

    /// <summary>In bytes. SQLite opens no longer path, and a relative one is made whole before it is measured.</summary>
    const int LongestPath = 504;

    /// <summary>SQLite's SQLITE_DBCONFIG_ENABLE_QPSG: a command keeps its plan. Otherwise some are compiled anew for each value.</summary>
    const int KeepPlans = 1007;

    /// <summary>What several hundred players use at the same time, in KB. Less of it is taken while less is needed.</summary>
    const int Cache = 8 << 10;

    /// <summary>In pages of 4 KB. Everybody waits while they are moved into the file and the disk has them.</summary>
    const int LongestJournal = 4000;

    readonly SqliteConnection m_Connection;
    readonly Dictionary<string, SqliteCommand> m_Commands = [];
    readonly SharedFlush m_Flush;
    SafeFileHandle? m_Journal;
    int m_Changes;

    Database(SqliteConnection connection)
    {
        m_Connection = connection;
        m_Flush = new SharedFlush(() => Flush(m_Journal!));
    }

    /// <summary>Tests hold the disk back here.</summary>
    internal Action<SafeFileHandle> Flush { private get; set; } = RandomAccess.FlushToDisk;

    /// <summary>Ends when all that was saved until now would outlive a power cut.</summary>
    public Task OnDisk() => m_Flush.Wait();

    /// <summary>Where everything about the players lies.</summary>
    public static string FileIn(string folder) => Path.Combine(folder, "players.db");

    /// <summary>No server can work in this folder, whatever its rights are.</summary>
    public static bool IsTooDeep(string folder) => Encoding.UTF8.GetByteCount(FileIn(folder)) > LongestPath;

    /// <summary>The file could not be read, and this one took its place.</summary>
    public Replacement? Replacement { get; private set; }

    /// <summary>
    /// Opens the file. One that is damaged is set aside, never overwritten, and its copy goes on in its place. A full disk or a missing right
    /// says nothing about the file: then there is no server. Nor is there one in an old game, which would begin anew beside the player's castle.
    /// </summary>
    public static Database Open(string file)
    {
        try
        {
            if (SpareCopy.IsOf(file) && new FileInfo(file) is not { Exists: true, Length: > 0 }) throw new InvalidDataException("nothing is left of it");
            return OpenFile(file);
        }
        catch (Exception exception) when (exception is SqliteException { SqliteErrorCode: DamagedFile or ForeignFile } or InvalidDataException)
        {
            string aside = Path.GetFileName(SetAside(file));
            if (OpenCopy(file) is { } copy)
            {
                Log.Error($"The players' file cannot be used ({exception.Message}). It was kept as '{aside}'; its copy goes on.");
                return copy;
            }
            Log.Error($"The players' file cannot be used ({exception.Message}). It was kept as '{aside}'; the game begins anew.");
            Database anew = OpenFile(file);
            anew.Replacement = new Replacement(null);
            return anew;
        }
    }

    static Database? OpenCopy(string file)
    {
        if (SpareCopy.PutInPlaceOf(file) is not { } age) return null;
        try
        {
            Database copy = OpenFile(file);
            copy.Replacement = new Replacement(age);
            return copy;
        }
        catch (Exception exception) when (exception is SqliteException or InvalidDataException)
        {
            Log.Error($"Its copy cannot be used either: {exception.Message}");
            SetAside(file);
            return null;
        }
    }

    static Database OpenFile(string file)
    {
        SqliteConnection connection = new(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        Database database = new(connection);
        try
        {
            connection.Open();
            raw.sqlite3_db_config(connection.Handle, KeepPlans, 1, out _);
            if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            // SQLite itself flushes what it moves from the journal into the file. The journal is flushed before anybody is answered, once for all who wait.
            database.Script("pragma journal_mode = wal; pragma synchronous = normal;");
            database.Script($"pragma cache_size = -{Cache}; pragma wal_autocheckpoint = {LongestJournal};");
            if (database.Scalar("pragma quick_check(1)") is not "ok") throw new InvalidDataException("it is damaged");
            Tables.BringUpToDate(database);
            database.m_Journal = File.OpenHandle(file + "-wal", FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
            return database;
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    static string SetAside(string file)
    {
        string aside;
        int number = 1;
        do aside = $"{file}.{number++}.aside";
        while (File.Exists(aside));
        // What waits in the side files belongs to the file that goes.
        foreach (string side in (string[])["", "-wal", "-shm"])
            if (File.Exists(file + side)) File.Move(file + side, aside + side);
        return aside;
    }

    /// <summary>It was found healthy when it was opened. Nobody has to wait for the copy.</summary>
    public void KeepCopy() => SpareCopy.Make(m_Connection.DataSource);

    /// <summary>Whoever tidies up may remove the file while people play. Until it is closed it still holds everything.</summary>
    public void KeepIfGone()
    {
        string file = m_Connection.DataSource;
        if (File.Exists(file)) return;
        Log.Warning("The players' file was removed while it was in use; it is written anew");
        try
        {
            SafeFile.Write(file, "", isPrivate: true);
            Run("vacuum into $1", file);
        }
        catch (Exception exception) when (exception is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"It could not be written: {exception.Message}");
        }
    }

    /// <summary>Everything inside happens or nothing does.</summary>
    /// <param name="isKept">false for a rehearsal, of which nothing stays</param>
    public void Transact(Action work, bool isKept = true)
    {
        Run("begin immediate");
        try
        {
            work();
            Run(isKept ? "commit" : "rollback");
        }
        catch
        {
            // SQLite may have done so already, as when the disk is full.
            if (raw.sqlite3_get_autocommit(m_Connection.Handle) == 0) Run("rollback");
            throw;
        }
        if (raw.sqlite3_total_changes(m_Connection.Handle) is var changes && changes == m_Changes) return;
        m_Changes = changes;
        if (isKept) m_Flush.Note();
    }

    /// <summary>Statements without values, for steps between versions.</summary>
    public void Script(string sql)
    {
        using SqliteCommand command = m_Connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    /// <summary>Values are called $1, $2 and so on.</summary>
    public int Run(string sql, params ReadOnlySpan<object> values) => Command(sql, values).ExecuteNonQuery();

    public object? Scalar(string sql, params ReadOnlySpan<object> values) => Command(sql, values).ExecuteScalar();

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object> values)
    {
        List<T> rows = [];
        using SqliteDataReader reader = Command(sql, values).ExecuteReader();
        while (reader.Read()) rows.Add(read(reader));
        return rows;
    }

    /// <summary>Commands are compiled once.</summary>
    SqliteCommand Command(string sql, params ReadOnlySpan<object> values)
    {
        if (!m_Commands.TryGetValue(sql, out SqliteCommand? command))
        {
            command = m_Connection.CreateCommand();
            command.CommandText = sql;
            for (int i = 0; i < values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = $"${i + 1}" });
            m_Commands[sql] = command;
        }
        for (int i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i];
        return command;
    }

    public void Dispose()
    {
        m_Journal?.Dispose();
        foreach (SqliteCommand command in m_Commands.Values) command.Dispose();
        m_Connection.Dispose();
    }
}
