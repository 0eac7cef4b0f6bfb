using Microsoft.Data.Sqlite;

namespace Tyrmoria.LocalServer;

/// <summary>What took the place of a players' file that could not be read.</summary>
/// <param name="Age">of the copy that goes on; none where everybody begins anew</param>
public sealed record Replacement(TimeSpan? Age);

/// <summary>The players' file as it was when a server last began with it, for the day on which it can't be read any more.</summary>
static class SpareCopy
{
    static string Of(string file) => file + ".copy";

    public static bool IsOf(string file) => File.Exists(Of(file));

    /// <summary>Of a file that was found healthy. It may be written meanwhile; the old copy stays until the new one is whole.</summary>
    public static void Make(string file)
    {
        string unfinished = Of(file) + ".new";
        try
        {
            // SQLite fills an empty file, and in this one nobody else can read.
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

    /// <summary>The copy itself stays where it is.</summary>
    /// <returns>its age, or none where there is no copy. An empty file would pass for a healthy one that knows nobody.</returns>
    public static TimeSpan? PutInPlaceOf(string file)
    {
        if (new FileInfo(Of(file)) is not { Exists: true, Length: > 0 }) return null;
        File.Copy(Of(file), file);
        TimeSpan age = TimeProvider.System.GetUtcNow() - File.GetLastWriteTimeUtc(Of(file));
        return age > TimeSpan.Zero ? age : TimeSpan.Zero;
    }
}
