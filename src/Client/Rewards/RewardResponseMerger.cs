namespace Tyrmoria.Client;

/// <summary>Makes one reward of two replies.</summary>
public static class RewardResponseMerger
{
    /// <summary>Adds the reward of one reply to that of the other, and returns the other reply.</summary>
    public static JsonObject Merge(JsonObject fromJson, JsonObject toJson)
    {
        if (fromJson.Get<JsonObject>("reward") is not { } from) return toJson;
        if (toJson.Get<JsonObject>("reward") is not { } to)
        {
            toJson["reward"] = from.DeepClone();
            return toJson;
        }
        foreach (string currency in (ReadOnlySpan<string>)["gold", "crystals"])
            if (from.ContainsKey(currency)) AddNumber(from, to, currency);
        foreach (string list in (ReadOnlySpan<string>)["equipment", "heroes", "materials"])
        {
            if (from.Get<JsonArray>(list) is not { Count: > 0 } more) continue;
            if (to.Get<JsonArray>(list) is not { Count: > 0 } all) to[list] = more.DeepClone();
            else if (list == "materials") AddMaterials(more, all);
            else foreach (JsonNode? entry in more) all.Add(entry?.DeepClone());
        }
        return toJson;
    }

    static void AddMaterials(JsonArray more, JsonArray all)
    {
        foreach (JsonObject material in more.Objects())
        {
            string? id = material.Get<string>("id");
            if (all.Objects().FirstOrDefault(known => known.Get<string>("id") == id) is { } same) AddNumber(material, same, "amount");
            else all.Add(material.DeepClone());
        }
    }

    static void AddNumber(JsonObject from, JsonObject to, string key) =>
        to[key] = from.GetLong(key) + (to.ContainsKey(key) ? to.GetLong(key) : 0);
}
