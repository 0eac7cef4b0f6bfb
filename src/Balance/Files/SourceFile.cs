using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>
/// One file of <c>content/balance</c>: an object that maps record ids to records,
/// in the order of the finished table. Lines that begin with two slashes are notes.
/// </summary>
public static class SourceFile
{
    static readonly JsonDocumentOptions s_Notes = new()
    {
        CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false
    };

    public static JsonObject Read(string name) => Parse($"balance/{name}.json");

    /// <summary>Reads a file that is used together with the finished balance: names are replaced with its ids.</summary>
    public static JsonObject ParseWithIds(string path)
    {
        JsonObject file = Parse(path);
        FixedIds.Apply(file);
        return file;
    }

    /// <summary>Any file of the content, by its path.</summary>
    public static JsonObject Parse(string path)
    {
        string text = ContentFolder.ReadText(path) ?? throw new BalanceSourceException(path, "the file is missing");
        try
        {
            JsonObject file = JsonNode.Parse(text, null, s_Notes) as JsonObject ?? throw new BalanceSourceException(path, "is no object");
            // The path becomes a key above the content of the file, so that each node can find out by its parents where it was written.
            _ = new JsonObject { [path] = file };
            return file;
        }
        catch (JsonException exception)
        {
            int rest = exception.Message.IndexOf(" LineNumber", StringComparison.Ordinal);
            throw new BalanceSourceException(exception.LineNumber is { } line ? $"{path}:{line + 1}" : path,
                rest < 0 ? exception.Message : exception.Message[..rest]);
        }
    }

    /// <summary>Where the node was written: "balance/units.json, Hero.wil".</summary>
    public static string Place(this JsonNode node)
    {
        string way = node.GetPath();
        int end = way.IndexOf("']", StringComparison.Ordinal);
        return end < 0 ? way : string.Join(", ", way[3..end], way[(end + 2)..].TrimStart('.')).TrimEnd(' ', ',');
    }
}

/// <summary>A source of the balance is wrong. The message names the file and the place.</summary>
public sealed class BalanceSourceException(string where, string problem) : Exception($"{where}: {problem}");
