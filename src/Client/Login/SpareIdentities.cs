using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>
/// The identity of this device on each server, stored a second time beside the players' file. The preferences and their copy are in one folder, and somebody
/// who tidies up there deletes both. Without the identity a guest would never see the castle again.
/// </summary>
static class SpareIdentities
{
    static string Place => Path.Combine(Path.GetDirectoryName(GameConfig.LocalServerFile)!, "identities.json");

    public static string? Find(string serverId) => Read()[serverId] is JsonValue value && value.TryGetValue(out string? identity) ? identity : null;

    /// <param name="identity">null for a player who is forgotten on purpose</param>
    public static void Keep(string serverId, string? identity)
    {
        if (Find(serverId) == identity) return;
        JsonObject known = Read();
        if (identity is null) known.Remove(serverId);
        else known[serverId] = identity;
        try { SafeFile.Write(Place, Helper.WriteJson(known), isPrivate: true); }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The player's identity has no second copy: {reason.Message}");
        }
    }

    static JsonObject Read()
    {
        try { return File.Exists(Place) ? Helper.ParseJson(File.ReadAllText(Place)) : []; }
        catch (Exception reason) when (reason is JsonReadException or IOException or UnauthorizedAccessException) { return []; }
    }
}
