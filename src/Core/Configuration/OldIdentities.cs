using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>
/// Login identities that were replaced by others. A guest's castle opens only with the right identity, so none is ever deleted or overwritten.
/// </summary>
public static class OldIdentities
{
    /// <summary>
    /// The first identity of a server is stored under the server's id, the form in which it is sent to servers. Further ones have a number as well.
    /// </summary>
    public static void Note(string server, string identity)
    {
        JsonObject known = Read();
        if (Of(server, known).Contains(identity)) return;
        string key = server;
        for (int i = 2; known.ContainsKey(key); i++) key = $"{server}#{i}";
        known[key] = identity;
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.old_identities, known.ToJsonString());
    }

    /// <summary>The player has chosen another castle instead, so the game doesn't ask about this one again.</summary>
    public static void Leave(string identity)
    {
        JsonArray left = ReadLeft();
        if (!Texts(left).Contains(identity)) left.Add((JsonNode)identity);
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.old_identities_left, left.ToJsonString());
    }

    /// <summary>Identities of castles that the player has lost, but not given up. Their server may know them again by now.</summary>
    public static IEnumerable<string> LostOn(string server)
    {
        string? current = LocalPlayerPrefs.GetGlobalString(PrefsHelper.GetIdentityIdKey(server));
        return Of(server, Read()).Except(Texts(ReadLeft())).Where(identity => identity != current);
    }

    /// <summary>The old identities on the servers of the present list, as JSON to send; null if there are none.</summary>
    public static string? OfTheseServers()
    {
        JsonObject known = Read();
        foreach (string server in known.Select(static entry => entry.Key).ToArray())
            if (LocalGameState.ServerConfig?.m_GameServers.ContainsKey(server) != true) known.Remove(server);
        return known.Count > 0 ? known.ToJsonString() : null;
    }

    static string[] Of(string server, JsonObject known) =>
        Texts(known.Where(entry => entry.Key == server || entry.Key.StartsWith(server + "#", StringComparison.Ordinal)).Select(static entry => entry.Value));

    static string[] Texts(IEnumerable<JsonNode?> values) => [.. values.Select(static value => value?.ToString()).OfType<string>()];

    static JsonObject Read()
    {
        try { return Helper.ParseJson(LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.old_identities) ?? "{}"); }
        catch (JsonReadException) { return []; }
    }

    static JsonArray ReadLeft()
    {
        try { return JsonNode.Parse(LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.old_identities_left) ?? "[]") as JsonArray ?? []; }
        catch (System.Text.Json.JsonException) { return []; }
    }
}
