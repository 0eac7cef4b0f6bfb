namespace Tyrmoria.Client;

/// <summary>Reads what the server tells of a player, so that one wrong entry doesn't lock the player out at every start.</summary>
public static class ProfileReading
{
    public static JsonObject Needed(this JsonObject json, string key) =>
        json.Get<JsonObject>(key) ?? throw new JsonReadException($"'{key}' is missing");

    internal static JsonArray NeededList(this JsonObject json, string key) =>
        json.Get<JsonArray>(key) ?? throw new JsonReadException($"'{key}' is missing");

    /// <summary>The objects of a list; empty when the list is missing.</summary>
    internal static IEnumerable<JsonObject> Objects(this JsonObject json, string key) => json.Get<JsonArray>(key)?.Objects() ?? [];

    internal static IEnumerable<JsonObject> Objects(this JsonArray list)
    {
        for (int i = 0; i < list.Count; i++) yield return list.GetAt<JsonObject>(i) ?? throw new JsonReadException("A list holds nothing at a place");
    }

    internal static IEnumerable<string> Texts(this JsonObject json, string key) =>
        json.NeededList(key).Select(static text => text?.ToString()).OfType<string>();

    /// <summary>The key must be there. A date that can't be read counts as just now.</summary>
    public static DateTime GetTime(this JsonObject json, string key) =>
        json.ContainsKey(key) ? json.GetTime(key, ServerTime.UtcNow) : throw new JsonReadException($"'{key}' is missing");

    public static DateTime GetTime(this JsonObject json, string key, DateTime fallback)
    {
        if (json[key]?.ToString() is not { Length: > 0 } text) return fallback;
        if (Helper.TryParseDateTime(text, out DateTime time)) return time;
        Log.Warning($"'{key}' is no date: '{text}'");
        return fallback;
    }

    /// <summary>Reads the entries one by one; an entry that fails is left out and logged.</summary>
    public static void ReadEach(this JsonObject json, string key, Action<JsonObject> read)
    {
        foreach (JsonNode? entry in json.NeededList(key))
        {
            try { read(entry as JsonObject ?? throw new JsonReadException("it is no object")); }
            catch (Exception exception) when (exception is FormatException or ArgumentException or InvalidOperationException)
            {
                Log.Error($"An entry of '{key}' was left out", exception);
            }
        }
    }
}
