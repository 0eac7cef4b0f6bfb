using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>
/// The client's code knows some records by ids that nobody can remember. The source files
/// use names instead, and this class replaces them with the ids in the whole document.
/// </summary>
public static class FixedIds
{
    /// <summary>Fields that name a picture keep their value, because a picture may have the same name as the record that it shows.</summary>
    static readonly HashSet<string> s_Pictures = ["prefab", "icon", "portrait", "art", "image", "path", "flag", "file"];

    public static void Apply(JsonNode document) => Replace(document, ReadAll());

    /// <summary>The id for a name that is a key in the JSON: <see cref="Apply"/> replaces only values.</summary>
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
