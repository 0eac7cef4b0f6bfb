using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer;

/// <summary>A session that a token opens.</summary>
public sealed record Session(string TokenHash, string PlayerId, DateTime LastUsed, bool IsReplaced);

/// <summary>An answer that was given to a signed request; a repeated request gets it again.</summary>
public sealed record StoredAnswer(string Signature, int Status, byte[] Body);

/// <summary>
/// The players' books in one SQLite file. A transaction holds the player's new state and the answer that tells of it,
/// so a killed process leaves both or neither.
/// </summary>
public sealed class PlayerStore : IDisposable
{
    const int SchemaVersion = 1;
    const int AnswersKept = 64;
    const int DamagedFile = 11, ForeignFile = 26;

    const string Schema = """
        create table players(id text primary key, identity text not null unique, support integer not null unique, sequence integer not null default 0, state blob not null);
        create table sessions(token text primary key, player text not null references players(id), used integer not null, replaced integer not null default 0);
        create index sessions_of_player on sessions(player);
        create table answers(player text not null, sequence integer not null, signature text not null, status integer not null, body blob not null, primary key(player, sequence)) without rowid;
        """;

    readonly SqliteConnection m_Connection;
    readonly Dictionary<string, SqliteCommand> m_Commands = [];
    SqliteTransaction? m_Transaction;

    PlayerStore(SqliteConnection connection) => m_Connection = connection;

    /// <summary>
    /// Opens the file. One that is damaged or was written by a newer version is set aside, never overwritten. A full disk or
    /// a missing right says nothing about the file: then there is no server.
    /// </summary>
    public static PlayerStore Open(string folder)
    {
        string file = Path.Combine(folder, "players.db");
        try
        {
            return OpenFile(file);
        }
        catch (Exception exception) when (exception is SqliteException { SqliteErrorCode: DamagedFile or ForeignFile } or InvalidDataException)
        {
            string aside = SetAside(file);
            Log.Error($"The players' file cannot be used ({exception.Message}). It was kept as '{Path.GetFileName(aside)}'; the game begins anew.");
            return OpenFile(file);
        }
    }

    static PlayerStore OpenFile(string file)
    {
        SqliteConnection connection = new(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        PlayerStore store = new(connection);
        try
        {
            connection.Open();
            if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            store.Execute("pragma journal_mode = wal; pragma synchronous = normal;");
            long version = (long)store.Scalar("pragma user_version")!;
            if (version > SchemaVersion) throw new InvalidDataException("it was written by a newer version of the game");
            if (store.Scalar("pragma quick_check(1)") is not "ok") throw new InvalidDataException("it is damaged");
            if (version == 0) store.Execute($"begin; {Schema} pragma user_version = {SchemaVersion}; commit;");
            return store;
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    static string SetAside(string file)
    {
        string aside;
        int number = 1;
        do aside = $"{file}.{number++}.aside";
        while (File.Exists(aside));
        File.Move(file, aside);
        // What waits in the side files belongs to the file that goes.
        foreach (string side in (string[])["-wal", "-shm"])
            if (File.Exists(file + side)) File.Move(file + side, aside + side);
        return aside;
    }

    /// <summary>Everything inside happens or nothing does.</summary>
    public void Transact(Action work)
    {
        using SqliteTransaction transaction = m_Connection.BeginTransaction();
        m_Transaction = transaction;
        try
        {
            work();
            transaction.Commit();
        }
        finally { m_Transaction = null; }
    }

    public string? FindPlayer(string identity) => Scalar("select id from players where identity = $1", Hash(identity)) as string;

    public int NextSupportId() => (int)(long)Scalar("select coalesce(max(support), 100000) + 1 from players")!;

    public void AddPlayer(string id, string identity, int supportId, byte[] state) =>
        Run("insert into players(id, identity, support, state) values($1, $2, $3, $4)", id, Hash(identity), supportId, state);

    public byte[]? ReadState(string id) => Scalar("select state from players where id = $1", id) as byte[];
    public void WriteState(string id, byte[] state) => Run("update players set state = $2 where id = $1", id, state);

    public int ReadSequence(string id) => (int)(long)(Scalar("select sequence from players where id = $1", id) ?? 0L);

    /// <summary>The client counts from 0 again; answers to older numbers mean nothing any more.</summary>
    public void ResetSequence(string id)
    {
        Run("update players set sequence = 0 where id = $1", id);
        Run("delete from answers where player = $1", id);
    }

    public StoredAnswer? ReadAnswer(string id, int sequence)
    {
        using SqliteDataReader reader = Command("select signature, status, body from answers where player = $1 and sequence = $2", id, sequence).ExecuteReader();
        return reader.Read() ? new StoredAnswer(reader.GetString(0), reader.GetInt32(1), reader.GetFieldValue<byte[]>(2)) : null;
    }

    public void AddAnswer(string id, int sequence, StoredAnswer answer)
    {
        Run("insert into answers(player, sequence, signature, status, body) values($1, $2, $3, $4, $5)", id, sequence, answer.Signature, answer.Status, answer.Body);
        Run("delete from answers where player = $1 and sequence <= $2", id, sequence - AnswersKept);
        Run("update players set sequence = $2 where id = $1", id, sequence + 1);
    }

    /// <summary>The new session is the only one that counts for this player.</summary>
    public void OpenSession(string token, string player, DateTime now)
    {
        Run("delete from sessions where player = $1 and replaced = 1", player);
        Run("update sessions set replaced = 1 where player = $1", player);
        Run("insert into sessions(token, player, used) values($1, $2, $3)", Hash(token), player, now.Ticks);
    }

    public Session? FindSession(string token)
    {
        string hash = Hash(token);
        using SqliteDataReader reader = Command("select player, used, replaced from sessions where token = $1", hash).ExecuteReader();
        return reader.Read() ? new Session(hash, reader.GetString(0), new DateTime(reader.GetInt64(1), DateTimeKind.Utc), reader.GetInt64(2) != 0) : null;
    }

    public void TouchSession(Session session, DateTime now) => Run("update sessions set used = $2 where token = $1", session.TokenHash, now.Ticks);

    /// <summary>Whoever reads the file learns no token and no identity from it.</summary>
    static string Hash(string secret) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    void Execute(string sql)
    {
        using SqliteCommand command = m_Connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    void Run(string sql, params ReadOnlySpan<object> values) => Command(sql, values).ExecuteNonQuery();
    object? Scalar(string sql, params ReadOnlySpan<object> values) => Command(sql, values).ExecuteScalar();

    /// <summary>Commands are compiled once; their values are always parameters.</summary>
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
        command.Transaction = m_Transaction;
        return command;
    }

    public void Dispose()
    {
        foreach (SqliteCommand command in m_Commands.Values) command.Dispose();
        m_Connection.Dispose();
    }
}
