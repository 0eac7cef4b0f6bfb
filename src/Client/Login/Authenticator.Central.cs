namespace Tyrmoria.Client;

/// <summary>The central server knows on which game server a platform identity has its account.</summary>
public sealed partial class Authenticator
{
    /// <summary>Links the player's accounts on several servers.</summary>
    string? m_UniteKey;

    /// <param name="found">Called with the id of a game server, or null when the identity has no account yet.</param>
    public void WhereAmI(AuthMode mode, Action<string?> found, Action<Error>? failed)
    {
        if (!string.IsNullOrEmpty(TargetServerId))
        {
            found(TargetServerId);
            return;
        }
        Platforms.GetIdentityObject(mode, identity =>
        {
            if (identity is null || CentralKey(mode) is not { } key)
            {
                failed?.Invoke(new GameError(GameErrorCode.AUTH_PROVIDER_LOGIN_ERROR));
                return;
            }
            string body = Helper.WriteJson(new JsonObject { [key] = identity.Value.DeepClone() });
            RequestsManager.Instance.SendInOrder(ServerAPI.CentralWhereAmI(body, reply =>
            {
                UpdateUniteKey(reply);
                m_MonkeyBusiness.Set(reply.Get<string>("monkeyBusiness"));
                found(reply.Get<string>("lastLoginServerName") is { Length: > 0 } name ? GameConfig.Instance.NameOf(name) : null);
            }, error =>
            {
                if (error.m_RequestStatusCode == 404 && error.m_ServerErrorCode == ErrorCode.UnknownIdentity)
                    m_MonkeyBusiness.Set(error.m_RequestResponse?.Get<string>("monkeyBusiness"));
                failed?.Invoke(error);
                return failed is not null;
            }));
        });
    }

    public void DeleteUniteKey()
    {
        m_UniteKey = null;
        LocalPlayerPrefs.DeleteGlobalPref(GlobalPlayerPrefKey.unite_key);
        LocalPlayerPrefs.ForceSave();
    }

    /// <summary>Tells the central server on which game server the identity plays now.</summary>
    void CentralImHere(AuthMode mode)
    {
        string? serverId = LocalGameState.CurrentGameServerInfo?.m_Id;
        if (mode == AuthMode.Guest)
        {
            if (!string.IsNullOrEmpty(TargetServerId)) SendImHere(serverId, null, null, null);
        }
        else if (m_MonkeyBusiness.TryGet(out string? token)) SendImHere(serverId, token, null, null);
        else Platforms.GetIdentityObject(mode, identity =>
        {
            if (identity is not null) SendImHere(serverId, null, CentralKey(mode), identity.Value);
        });
    }

    void SendImHere(string? serverId, string? token, string? key, JsonNode? identity)
    {
        if (identity is null && string.IsNullOrEmpty(m_UniteKey)) return;
        JsonObject body = new() { ["theTargetServerName"] = serverId };
        if (!string.IsNullOrEmpty(m_UniteKey)) body["uniteKey"] = m_UniteKey;
        if (token is not null) body["monkeyBusiness"] = token;
        if (key is not null) body[key] = identity!.DeepClone();
        RequestsManager.Instance.SendInOrder(ServerAPI.CentralImHere(Helper.WriteJson(body), UpdateUniteKey, error =>
        {
            // The login itself has succeeded, so players don't have to know of this error; developers do.
            if (LocalGameState.IsStagingOrDevelopmentBuild()) return false;
            RequestsManager.Instance.LogError(error);
            return true;
        }));
    }

    void UpdateUniteKey(JsonObject reply)
    {
        if (reply.Get<string>("uniteKey") is not { Length: > 0 } key)
        {
            DeleteUniteKey();
            return;
        }
        m_UniteKey = key;
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.unite_key, key);
        LocalPlayerPrefs.ForceSave();
    }

    /// <summary>The name under which the central server expects an identity of this platform.</summary>
    static string? CentralKey(AuthMode mode) => mode switch
    {
        AuthMode.GameCenter => "gcIdentity",
        AuthMode.GooglePlayGames => "googlIdentityFromAndroid",
        AuthMode.Facebook => "fbIdentity",
        AuthMode.Apple => "appleIdentity",
        AuthMode.Google => "googlIdentityFromWeb",
        AuthMode.Vessor => "vessorIdentity",
        _ => null,
    };
}
