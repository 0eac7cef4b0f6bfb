using System.Text;
using Microsoft.Data.Sqlite;
using Microsoft.Win32.SafeHandles;
using SQLitePCL;

namespace Tyrmoria.LocalServer;

/// <summary>One SQLite file: its opening, its transactions, and commands whose values are always parameters.</summary>
public sealed class Database : IDisposable
{
    const int DamagedFile = 11, ForeignFile = 26;

    /// <summary>The longest path that SQLite opens, in bytes. A relative path is made absolute before it is measured.</summary>
    const int LongestPath = 504;

    /// <summary>SQLite's SQLITE_DBCONFIG_ENABLE_QPSG: a command keeps its query plan. Otherwise some commands are compiled anew for each value.</summary>
    const int KeepPlans = 1007;

    /// <summary>The size of SQLite's cache in KB, enough for several hundred players at the same time. Less memory is used while less is needed.</summary>
    const int Cache = 8 << 10;

    /// <summary>The length at which the journal is moved into the file, in pages of 4 KB. All players wait until these pages are on the disk.</summary>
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

    /// <summary>Flushes the journal to the disk. Tests replace this to delay it.</summary>
    internal Action<SafeFileHandle> Flush { private get; set; } = RandomAccess.FlushToDisk;

    /// <summary>Completes when everything that was saved until now would survive a power cut.</summary>
    public Task OnDisk() => m_Flush.Wait();

    /// <summary>The file with all data about the players.</summary>
    public static string FileIn(string folder) => Path.Combine(folder, "players.db");

    /// <summary>Whether the folder's path is too long for SQLite. Then no server can work there, whatever rights the folder has.</summary>
    public static bool IsTooDeep(string folder) => Encoding.UTF8.GetByteCount(FileIn(folder)) > LongestPath;

    /// <summary>What replaced the file when it could not be read; null if it could.</summary>
    public Replacement? Replacement { get; private set; }

    /// <summary>
    /// Opens the file. A damaged one is set aside, never overwritten, and replaced by its copy. A full disk or a missing right doesn't mean that the file is
    /// damaged: then the server doesn't start. Nor does it start when the file is from a newer version of the game: otherwise the player would begin anew
    /// although the castle is still there.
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
            // SQLite itself flushes what it moves from the journal into the file. The journal is flushed before any reply is sent, once for all requests that
            // wait.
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
        // The two files beside it belong to it: they may contain changes that aren't in the file yet.
        foreach (string side in (string[])["", "-wal", "-shm"])
            if (File.Exists(file + side)) File.Move(file + side, aside + side);
        return aside;
    }

    /// <summary>Makes a copy of the file, which was found healthy when it was opened. Called in the background, so that no player waits for it.</summary>
    public void KeepCopy() => SpareCopy.Make(m_Connection.DataSource);

    /// <summary>Writes the file anew if it was deleted while the server was running. Until it is closed, its content can still be read.</summary>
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

    /// <summary>Runs work in a transaction: either all its changes are saved or none.</summary>
    /// <param name="isKept">false to undo all changes in the end, after a rehearsal</param>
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
            // SQLite may have rolled back already, for example when the disk is full.
            if (raw.sqlite3_get_autocommit(m_Connection.Handle) == 0) Run("rollback");
            throw;
        }
        if (raw.sqlite3_total_changes(m_Connection.Handle) is var changes && changes == m_Changes) return;
        m_Changes = changes;
        if (isKept) m_Flush.Note();
    }

    /// <summary>Runs statements without values, for steps between versions.</summary>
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
