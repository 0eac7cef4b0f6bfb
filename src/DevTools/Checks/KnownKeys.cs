using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.DevTools;

/// <summary>A key that no code asks for is a typing error: the record lacks the value, and nobody would notice.</summary>
sealed class KnownKeys : ICheck
{
    /// <summary>The entries under this key take turns, so no code names one of them.</summary>
    const string Families = "families";

    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<string> known = [.. BuiltInTexts.All().Select(static found => found.Text)];
        known.UnionWith(typeof(UnitRace).Assembly.GetTypes().Where(static type => type.IsEnum).SelectMany(Enum.GetNames));
        foreach (IDataStorage table in BalanceTables.InOrder)
            known.UnionWith(BalanceTree.Walk(balance, table.GetDeployName() + "/id").Select(static found => found.Value.GetString()!));
        // "rare_dust_id": the quality is put before it.
        string[] composed = [.. known.Where(static text => text.Length > 4 && text[0] == '_')];
        JsonObject[] sources = [.. ContentFolder.Files("balance", "*.json").Select(SourceFile.Parse)];
        // A text in the files may also name a key: "weapon": "sword" asks for the sword.
        known.UnionWith(sources.SelectMany(Texts));
        known.UnionWith(SourceFile.Read("ids").Select(static name => name.Key));
        foreach (JsonObject source in sources)
            // The keys at the top are names of records.
            foreach ((_, JsonNode? record) in source)
                foreach ((string key, JsonNode at) in Keys(record))
                    if (!known.Contains(key.Split(' ')[0]) && !composed.Any(key.EndsWith)
                        && !double.TryParse(key, System.Globalization.CultureInfo.InvariantCulture, out _)
                        && !at.GetPath().EndsWith(Families, StringComparison.Ordinal))
                        yield return $"{at.Place()}: nothing asks for '{key}'";
    }

    static IEnumerable<string> Texts(JsonNode? node) => node switch
    {
        JsonObject record => record.SelectMany(static member => Texts(member.Value)),
        JsonArray list => list.SelectMany(Texts),
        JsonValue value when value.TryGetValue(out string? text) => [text],
        _ => [],
    };

    static IEnumerable<(string Key, JsonNode At)> Keys(JsonNode? node)
    {
        if (node is JsonArray list) return list.SelectMany(Keys);
        return node is not JsonObject record ? [] : record.SelectMany(member => Keys(member.Value).Prepend((member.Key, record)));
    }
}
