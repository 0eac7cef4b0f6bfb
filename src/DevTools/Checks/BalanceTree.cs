using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Finds values in the balance document by their path: "lootboxes/loots/loot_id".</summary>
static class BalanceTree
{
    /// <summary>All values at the end of the path, each with the id of the record that it belongs to.</summary>
    public static IEnumerable<(string? Record, JsonElement Value)> Walk(JsonElement balance, string way) =>
        Walk(balance, way.Split('/'), 0, null);

    static IEnumerable<(string?, JsonElement)> Walk(JsonElement at, string[] way, int step, string? record)
    {
        if (at.ValueKind == JsonValueKind.Array)
        {
            foreach (JsonElement element in at.EnumerateArray())
                foreach ((string?, JsonElement) found in Walk(element, way, step, record ?? Id(element))) yield return found;
        }
        else if (step == way.Length) yield return (record, at);
        else if (at.ValueKind == JsonValueKind.Object && at.TryGetProperty(way[step], out JsonElement next))
        {
            foreach ((string?, JsonElement) found in Walk(next, way, step + 1, record)) yield return found;
        }
    }

    static string? Id(JsonElement element) =>
        element.ValueKind == JsonValueKind.Object && element.TryGetProperty("id", out JsonElement id) ? id.ToString() : null;
}
