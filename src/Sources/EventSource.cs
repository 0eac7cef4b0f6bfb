using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>The timed events of the portal.</summary>
static class EventSource
{
    public static JsonArray Alchemy(HashSet<string> materials)
    {
        JsonArray table = Named("alchemy_events", "event");
        foreach (JsonNode? row in table)
            row!["rewards"] = new JsonArray([.. row.Record().Part("rewards").Select(reward => Reward(reward.Key, Stack.Read(reward.Value), materials))]);
        return table;
    }

    public static JsonArray FieldOfDreams() => Named("field_of_dreams_events", "event");

    public static JsonArray GardenQuests()
    {
        JsonArray table = Named("field_of_dreams_event_quests", "quest");
        for (int i = 0; i < table.Count; i++) table[i]!["local_order"] = i;
        return table;
    }

    static JsonObject Reward(string points, Stack reward, HashSet<string> materials) => new()
    {
        ["id"] = $"points_{points}", ["points"] = int.Parse(points, CultureInfo.InvariantCulture),
        [materials.Contains(reward.What) ? "material" : "equipment"] = reward.What, ["material_amount"] = reward.Amount
    };

    static JsonArray Named(string source, string kind)
    {
        JsonArray table = SourceFile.Read(source).ToRows();
        foreach (JsonNode? row in table) (row!["name"], row["description"]) = ($"{kind}_{row["id"]}", $"{kind}_{row["id"]}_text");
        return table;
    }
}
