using System.Text;
using Microsoft.Data.Sqlite;

namespace Tyrmoria.LocalServer;

sealed class ReportTables : Tables
{
    public override string Name => "reports";
    public override IReadOnlyList<Action<Database>> Steps => [Begin];

    static void Begin(Database database) =>
        database.Script("create table reports(id integer primary key autoincrement, at integer not null, words text not null);");
}

/// <summary>A failure that a game has told of.</summary>
public sealed record Report(DateTime Time, string Words);

/// <summary>The failures that games have reported to this server. Every player can send reports, so only the latest are kept, and long ones are cut.</summary>
public sealed class Reports
{
    public const int MostKept = 100, Longest = 64 << 10;

    readonly Database m_Database;

    internal Reports(Database database) => m_Database = database;

    internal Reply Add(DateTime time, byte[] words)
    {
        m_Database.Run("insert into reports(at, words) values($1, $2)", time.Ticks, Encoding.UTF8.GetString(words.AsSpan(0, Math.Min(words.Length, Longest))));
        m_Database.Run("delete from reports where id <= (select max(id) from reports) - $1", MostKept);
        return Reply.Empty;
    }

    /// <summary>Reads the reports, the oldest first. This also works while the server is running.</summary>
    public static List<Report> Read(string folder)
    {
        if (!File.Exists(Database.FileIn(folder))) return [];
        using SqliteConnection file = new(new SqliteConnectionStringBuilder
        {
            DataSource = Database.FileIn(folder), Mode = SqliteOpenMode.ReadOnly, Pooling = false
        }.ToString());
        file.Open();
        using SqliteCommand command = file.CreateCommand();
        command.CommandText = "select at, words from reports order by id";
        using SqliteDataReader row = command.ExecuteReader();
        List<Report> reports = [];
        while (row.Read()) reports.Add(new Report(new DateTime(row.GetInt64(0), DateTimeKind.Utc), row.GetString(1)));
        return reports;
    }
}
