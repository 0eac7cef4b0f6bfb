using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>The configuration. Its tables are written column by column, so that a series of prices can be read in one line.</summary>
static class ConfigSource
{
    public static JsonObject Config() => (JsonObject)Expand(SourceFile.Read("config"), "config")!;

    static JsonNode? Expand(JsonNode? node, string name)
    {
        if (node is not JsonObject section) return node?.DeepClone();
        if (section.Count > 0 && section.All(static column => column.Value is JsonArray)) return Rows(section, name);
        JsonObject expanded = [];
        foreach ((string key, JsonNode? value) in section) expanded[key] = Expand(value, key);
        return expanded;
    }

    static JsonArray Rows(JsonObject columns, string name)
    {
        int count = columns.First().Value.List().Count;
        JsonArray rows = [];
        for (int i = 0; i < count; i++)
        {
            JsonObject row = [];
            foreach ((string key, JsonNode? column) in columns)
                row[key] = column.List() is { } values && values.Count == count ? values[i]!.DeepClone()
                    : throw new BalanceSourceException($"balance/config.json, {name}", $"'{key}' is longer or shorter than the columns beside it");
            rows.Add(row);
        }
        return rows;
    }
}
