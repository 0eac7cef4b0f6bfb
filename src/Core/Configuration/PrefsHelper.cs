namespace Tyrmoria.Core;

/// <summary>Where the login identity of each game server is kept.</summary>
public static class PrefsHelper
{
    public static string GetIdentityIdKey(string serverId) => serverId + "_user-id";

    /// <summary>
    /// The current server was merged into another one: the player's identity is moved there, and the identities of all servers are noted, so that none is
    /// lost. The next start logs in on the new server.
    /// </summary>
    public static void MoveClosedServerIdentity()
    {
        if (LocalGameState.CurrentGameServerInfo is not { m_ClosedTo: { Length: > 0 } target } current || LocalGameState.ServerConfig is not { } config) return;
        LocalGameState.TargetServerId = null;
        string? identity = LocalPlayerPrefs.GetGlobalString(GetIdentityIdKey(current.m_Id));

        foreach (GameServerInfo server in config.m_GameServers.Values)
        {
            string key = GetIdentityIdKey(server.m_Id);
            if (LocalPlayerPrefs.GetGlobalString(key) is not { Length: > 0 } stored) continue;
            OldIdentities.Note(server.m_Id, stored);
            if (!string.IsNullOrEmpty(server.m_ClosedTo)) LocalPlayerPrefs.DeleteGlobalPref(key);
        }

        // Without an identity to move, the account that the player may already have on the other server stays.
        if (!string.IsNullOrEmpty(identity)) LocalPlayerPrefs.SetGlobalString(GetIdentityIdKey(target), identity);
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.last_server_id, target);
        LocalPlayerPrefs.ForceSave();
    }
}
