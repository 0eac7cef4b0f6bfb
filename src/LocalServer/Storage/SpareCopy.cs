using Microsoft.Data.Sqlite;

namespace Tyrmoria.LocalServer;

/// <summary>What took the place of a players' file that could not be read.</summary>
/// <param name="Age">the age of the copy that replaced it; null when there was none and all players begin anew</param>
public sealed record Replacement(TimeSpan? Age);

/// <summary>A copy of the players' file, made at each start of a server. It replaces the file when that can't be read any more.</summary>
static class SpareCopy
{
    static string Of(string file) => file + ".copy";

    public static bool IsOf(string file) => File.Exists(Of(file));

    /// <summary>Copies a file that was found healthy. The file may be changed meanwhile. The old copy stays until the new one is complete.</summary>
    public static void Make(string file)
    {
        string unfinished = Of(file) + ".new";
        try
        {
            // SQLite writes into an existing file if it is empty. This one is created so that nobody else can read it.
            SafeFile.Write(unfinished, "", isPrivate: true);
            using (SqliteConnection connection =
                new(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, Mode = SqliteOpenMode.ReadOnly }.ToString()))
            {
                connection.Open();
                using SqliteCommand command = connection.CreateCommand();
                command.CommandText = "vacuum into $1";
                command.Parameters.AddWithValue("$1", unfinished);
                command.ExecuteNonQuery();
            }
            using (FileStream written = File.OpenWrite(unfinished)) written.Flush(flushToDisk: true);
            File.Move(unfinished, Of(file), overwrite: true);
        }
        catch (Exception exception) when (exception is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The players' file has no new copy: {exception.Message}");
        }
    }

    /// <summary>Puts the copy in the place of the file. The copy itself stays where it is.</summary>
    /// <returns>the age of the copy; null when there is none. An empty copy doesn't count: it would pass for a healthy file without any players.</returns>
    public static TimeSpan? PutInPlaceOf(string file)
    {
        if (new FileInfo(Of(file)) is not { Exists: true, Length: > 0 }) return null;
        File.Copy(Of(file), file);
        TimeSpan age = TimeProvider.System.GetUtcNow() - File.GetLastWriteTimeUtc(Of(file));
        return age > TimeSpan.Zero ? age : TimeSpan.Zero;
    }
}
