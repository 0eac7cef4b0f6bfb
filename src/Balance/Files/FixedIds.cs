using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>
/// Some records are known to the client's code by an id that nobody can remember. Sources call them by name; this puts the
/// ids in their places, once, in the whole document.
/// </summary>
public static class FixedIds
{
    /// <summary>A picture may be called like the record that it shows.</summary>
    static readonly HashSet<string> s_Pictures = ["prefab", "icon", "portrait", "art", "image", "path", "flag", "file"];

    public static void Apply(JsonNode document) => Replace(document, ReadAll());

    /// <summary>For names that stand before the colon, which <see cref="Apply"/> leaves alone.</summary>
    public static string Of(string name) => ReadAll().GetValueOrDefault(name, name);

    static Dictionary<string, string> ReadAll()
    {
        Dictionary<string, string> ids = [];
        foreach ((string name, JsonNode? id) in SourceFile.Read("ids")) ids[name] = (string)id!;
        return ids;
    }

    static void Replace(JsonNode node, Dictionary<string, string> ids)
    {
        if (node is JsonArray array)
        {
            for (int i = 0; i < array.Count; i++)
                if (IdOf(array[i], ids) is { } id) array[i] = id;
                else if (array[i] is { } inner) Replace(inner, ids);
        }
        else if (node is JsonObject record)
        {
            foreach ((string key, JsonNode? value) in record.ToArray())
                if (s_Pictures.Contains(key)) continue;
                else if (IdOf(value, ids) is { } id) record[key] = id;
                else if (value is not null) Replace(value, ids);
        }
    }

    static string? IdOf(JsonNode? value, Dictionary<string, string> ids) =>
        value is JsonValue text && text.TryGetValue(out string? name) ? ids.GetValueOrDefault(name) : null;
}
