using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>
/// The read-only files that the game ships with, by their path below <c>content/</c> ("ui/QuestsDialog.xml").
/// Paths come from data as well, so none of them can lead out of the folder.
/// </summary>
public static class ContentFolder
{
    static readonly JsonDocumentOptions s_WithNotes = new()
    {
        CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false
    };

    /// <summary>Beside the program when it was published, else the folder of the project that it was built in.</summary>
    public static string Root
    {
        get => field ??= Find();
        set;
    }

    public static bool Exists(string path) => Resolve(path) is { } file && File.Exists(file);

    /// <summary>The file's full name, or null when the path leads out of the folder.</summary>
    public static string? Resolve(string path)
    {
        if (string.IsNullOrEmpty(path) || path.Contains('\0')) return null;
        string root = Path.GetFullPath(Root) + Path.DirectorySeparatorChar;
        string full = Path.GetFullPath(Path.Combine(root, path));
        return full.StartsWith(root, StringComparison.Ordinal) ? full : null;
    }

    /// <summary>The file's text, or null when there is no such file.</summary>
    public static string? ReadText(string path) => Resolve(path) is { } file && File.Exists(file) ? File.ReadAllText(file) : null;

    /// <summary>The fields of a JSON file, which may contain comments. Empty when the file is missing or faulty.</summary>
    /// <param name="isQuiet">true if other code reports the fault</param>
    public static JsonObject ReadFields(string path, bool isQuiet = false)
    {
        try { return JsonNode.Parse(ReadText(path) ?? "{}", documentOptions: s_WithNotes) as JsonObject ?? throw new JsonException("expected fields in { }"); }
        catch (JsonException fault)
        {
            if (!isQuiet) Log.Warning($"{path}: {fault.Message}");
            return [];
        }
    }

    /// <summary>Names below a folder of the content, with the folder's own path in front, sorted.</summary>
    public static string[] Files(string folder, string pattern)
    {
        if (Resolve(folder) is not { } full || !Directory.Exists(full)) return [];
        string[] names =
            [.. Directory.EnumerateFiles(full, pattern, SearchOption.AllDirectories).Select(file => Path.GetRelativePath(Root, file).Replace('\\', '/'))];
        Array.Sort(names, StringComparer.Ordinal);
        return names;
    }

    static string Find()
    {
        for (string? at = AppContext.BaseDirectory; at is not null; at = Path.GetDirectoryName(at))
            if (Directory.Exists(Path.Combine(at, "content", "art"))) return Path.Combine(at, "content");
        throw new DirectoryNotFoundException("The game's folder 'content' is missing beside the program. Unpack or copy all of its files.");
    }
}
