using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>Where the login identity of each game server is kept.</summary>
public static class PrefsHelper
{
    public static string GetIdentityIdKey(string serverId) => serverId + "_user-id";

    /// <summary>
    /// The current server was closed into another one: the player's identity goes there, and the identities of all servers
    /// are noted, so that none is lost. The next start logs in on the new server.
    /// </summary>
    public static void MoveClosedServerIdentity()
    {
        if (LocalGameState.CurrentGameServerInfo is not { m_ClosedTo: { Length: > 0 } target } current || LocalGameState.ServerConfig is not { } config) return;
        LocalGameState.TargetServerId = null;
        string? identity = LocalPlayerPrefs.GetGlobalString(GetIdentityIdKey(current.m_Id));

        JsonObject known = ReadOldIdentities();
        foreach (GameServerInfo server in config.m_GameServers.Values)
        {
            string key = GetIdentityIdKey(server.m_Id);
            if (LocalPlayerPrefs.GetGlobalString(key) is not { Length: > 0 } stored) continue;
            known[server.m_Id] = stored;
            if (!string.IsNullOrEmpty(server.m_ClosedTo)) LocalPlayerPrefs.DeleteGlobalPref(key);
        }
        if (known.Count > 0) LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.old_identities, known.ToJsonString());

        // Without one to move, the account that the player may already have over there stays.
        if (!string.IsNullOrEmpty(identity)) LocalPlayerPrefs.SetGlobalString(GetIdentityIdKey(target), identity);
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.last_server_id, target);
        LocalPlayerPrefs.ForceSave();
    }

    /// <summary>Another account takes the place of the stored one. A guest's identity is all that opens his account, so it is noted.</summary>
    public static void NoteReplacedIdentity(string identity)
    {
        if (LocalGameState.CurrentGameServerInfo is not { } server
            || LocalPlayerPrefs.GetGlobalString(GetIdentityIdKey(server.m_Id)) is not { Length: > 0 } stored || stored == identity) return;
        JsonObject known = ReadOldIdentities();
        known[server.m_Id] = stored;
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.old_identities, known.ToJsonString());
    }

    /// <summary>Those that were replaced on the servers of the present list; none when there are none.</summary>
    public static string? IdentitiesOfTheseServers()
    {
        JsonObject known = ReadOldIdentities();
        foreach (string server in known.Select(static entry => entry.Key).ToArray())
            if (LocalGameState.ServerConfig?.m_GameServers.ContainsKey(server) != true) known.Remove(server);
        return known.Count > 0 ? known.ToJsonString() : null;
    }

    static JsonObject ReadOldIdentities()
    {
        try { return Helper.ParseJson(LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.old_identities) ?? "{}"); }
        catch (JsonReadException) { return []; }
    }
}
