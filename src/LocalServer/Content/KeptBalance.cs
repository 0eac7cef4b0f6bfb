using System.Globalization;
using System.Text;

namespace Tyrmoria.LocalServer;

/// <summary>Caches the expanded balance. Expanding it takes longer than the rest of a start, and the same sources always give the same result.</summary>
static class KeptBalance
{
    public static string FileIn(string folder) => Path.Combine(folder, "balance");

    /// <summary>Reads the balance from the cache, or expands the sources if they or the program have changed since.</summary>
    public static (string Text, string Hash) Read(string folder)
    {
        string file = FileIn(folder), sources = Sources();
        if (ReadFile(file, sources) is { } kept) return kept;
        string text = BalanceSource.ExpandText(), hash = Helper.CalculateMD5(text);
        // The file isn't flushed to the disk: an incomplete one is recognised by its hash.
        try { File.WriteAllText(file, $"{sources}\n{hash}\n{text}"); }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The balance could not be kept: {reason.Message}");
        }
        return (text, hash);
    }

    static (string Text, string Hash)? ReadFile(string file, string sources)
    {
        try
        {
            if (!File.Exists(file)) return null;
            using StreamReader reader = new(file);
            if (reader.ReadLine() != sources || reader.ReadLine() is not { } hash) return null;
            string text = reader.ReadToEnd();
            return Helper.CalculateMD5(text) == hash ? (text, hash) : null;
        }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The kept balance could not be read: {reason.Message}");
            return null;
        }
    }

    /// <summary>A hash of the sources and of the code that expands them. Pictures belong to the sources too: places on the map are read from one.</summary>
    static string Sources()
    {
        StringBuilder all = new();
        foreach (Type part in (Type[])[typeof(BalanceSource), typeof(BalanceLoader), typeof(Helper)]) all.Append(part.Module.ModuleVersionId);
        foreach (FileInfo file in new DirectoryInfo(ContentFolder.Root).EnumerateFiles("*", SearchOption.AllDirectories))
            all.Append(CultureInfo.InvariantCulture, $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}\n");
        return Helper.CalculateMD5(all.ToString());
    }
}
