namespace Tyrmoria.Client;

/// <summary>
/// Logs the player in on the current game server: as the guest that this device is known as there, or with the identity of
/// a sign-in platform. A login sets the session token, the linked providers and the identity that is kept for the server.
/// </summary>
public sealed partial class Authenticator : Singleton<Authenticator>, IGameManager
{
    readonly MonkeyBusiness m_MonkeyBusiness = new();

    public Authenticator() => GenericGameManager.Instance.AddManager(this);

    public PlatformAuthenticator Platforms { get; } = new();

    /// <summary>The player's ids at the social network and the web portal, as the last login told them.</summary>
    public string? FacebookId { get; private set; }
    public string? VessorPlayerId { get; private set; }

    public string? TargetServerId { get => LocalGameState.TargetServerId; set => LocalGameState.TargetServerId = value; }

    /// <summary>Two letters; null when the start-up couldn't find out the country.</summary>
    public string? Country { get; set; }

    /// <summary>The player has opened the server to friends. From its next start on, each login's reply contains this id anyway.</summary>
    internal void MeetFriends() => FacebookId ??= PlayerProfile.Instance.ProfileId;

    public bool HasVessorPlayerId() => !string.IsNullOrEmpty(VessorPlayerId);
    public void ClearMonkeyBusiness() => m_MonkeyBusiness.Reset();

    /// <summary>Called at the beginning of every start-up.</summary>
    public void Init()
    {
        Platforms.DropRequest();
        m_UniteKey = LocalPlayerPrefs.GetGlobalString(GlobalPlayerPrefKey.unite_key);
    }

    public void Reset()
    {
        FacebookId = VessorPlayerId = null;
        m_MonkeyBusiness.Reset();
    }

    /// <param name="skipCentralSave">The central server isn't told where the player is now.</param>
    /// <param name="asSomebodyElse">
    /// Logs in without the account that this device is known by. That account is kept until the reply names another one.
    /// </param>
    public void AuthenticateWithGuest(Action succeeded, OnError? failed, bool skipCentralSave = false, bool asSomebodyElse = false) =>
        LogInAsGuest(succeeded, failed, skipCentralSave, asSomebodyElse, isRepeated: false);

    void LogInAsGuest(Action succeeded, OnError? failed, bool skipCentralSave, bool asSomebodyElse, bool isRepeated)
    {
        NetworkRequest call = ServerAPI.Auth(AuthMode.Guest, Helper.WriteJson(CreateAuthParams(asSomebodyElse)), reply =>
        {
            AuthResponseHandler(reply, AuthMode.Guest, skipCentralSave);
            // Without a current server no identity is kept, so there is no other account to log in to.
            if (isRepeated || GetCurrentServerIdentityId() is not { } kept || kept == Required(reply, "id"))
            {
                succeeded();
                return;
            }
            // A new player has opened two games at once, and each has begun a castle. The first castle counts, so this game logs in again. It does so only
            // once, because each login without a known identity begins another castle.
            RequestsManager.Instance.Token = null;
            LogInAsGuest(succeeded, failed, skipCentralSave, asSomebodyElse: false, isRepeated: true);
        }, error =>
        {
            ForgetClosedServer(error);
            RequestsManager.Instance.Token = null;
            return failed?.Invoke(error) ?? false;
        });
        RequestsManager.Instance.SendInOrder(call);
    }

    /// <inheritdoc cref="AuthenticateWithGuest"/>
    public void AuthenticateWithProvider(AuthMode mode, Action succeeded, Action<Error>? failed, bool skipCentralSave = false, bool asSomebodyElse = false)
    {
        JsonObject body = CreateAuthParams(asSomebodyElse);
        if (m_MonkeyBusiness.TryGet(out string? token))
        {
            body["monkeyBusiness"] = token;
            Send();
            return;
        }
        Platforms.GetIdentityObject(mode, identity =>
        {
            if (identity is null)
            {
                failed?.Invoke(new GameError(GameErrorCode.AUTH_PROVIDER_LOGIN_ERROR));
                return;
            }
            body["identity"] = identity.Value.DeepClone();
            if (mode == AuthMode.Facebook && !string.IsNullOrEmpty(identity.Email)) body["facebookEmail"] = identity.Email;
            Send();
        });

        void Send() => RequestsManager.Instance.SendInOrder(ServerAPI.Auth(mode, Helper.WriteJson(body), reply =>
        {
            AuthResponseHandler(reply, mode, skipCentralSave, isChosen: asSomebodyElse);
            succeeded();
        }, error =>
        {
            ForgetClosedServer(error);
            failed?.Invoke(error);
            return failed is not null;
        }));
    }

    /// <summary>Logs in to a castle that this device was known by before.</summary>
    /// <param name="opened">called with the castle's profile, if the server sends one, and with an action that makes this castle the player's again: until it
    /// is called, nothing changes</param>
    public void TryOldIdentity(string identity, Action<JsonObject?, Action> opened, OnError failed)
    {
        JsonObject body = CreateAuthParams(asSomebodyElse: true);
        body["id"] = identity;
        RequestsManager.Instance.SendInOrder(ServerAPI.Auth(AuthMode.Guest, Helper.WriteJson(body), reply =>
        {
            _ = (Required(reply, "token"), Required(reply, "id"));
            opened(reply.Get<JsonObject>("profile"), () => AuthResponseHandler(reply, AuthMode.Guest, skipCentralSave: false, isChosen: true));
        }, failed));
    }

    /// <summary>The identity that logs this device in on the current server.</summary>
    public static string? GetCurrentServerIdentityId() =>
        LocalGameState.CurrentGameServerInfo is { } server ? LocalPlayerPrefs.GetGlobalString(PrefsHelper.GetIdentityIdKey(server.m_Id)) : null;

    public static void SaveIdentityIdForCurrentServer(string identityId)
    {
        if (LocalGameState.CurrentGameServerInfo is not { } server) return;
        string kept = LocalPlayerPrefs.SetGlobalStringIfFirst(PrefsHelper.GetIdentityIdKey(server.m_Id), identityId);
        LocalPlayerPrefs.SetGlobalString(GlobalPlayerPrefKey.last_server_id, server.m_Id);
        LocalPlayerPrefs.ForceSave();
        SpareIdentities.Keep(server.m_Id, kept);
    }

    /// <summary>Restores the identity from its spare copy, when the preferences and their copy are lost.</summary>
    /// <returns>true when there is an identity again</returns>
    public static bool FindLostIdentity()
    {
        if (LocalGameState.CurrentGameServerInfo is not { } server || GetCurrentServerIdentityId() is { Length: > 0 }
            || SpareIdentities.Find(server.m_Id) is not { Length: > 0 } noted) return false;
        LocalPlayerPrefs.SetGlobalString(PrefsHelper.GetIdentityIdKey(server.m_Id), noted);
        return true;
    }

    public static void DeleteCurrentServerIdentityId()
    {
        if (LocalGameState.CurrentGameServerInfo is not { } server) return;
        LocalPlayerPrefs.DeleteGlobalPref(PrefsHelper.GetIdentityIdKey(server.m_Id));
        LocalPlayerPrefs.ForceSave();
        SpareIdentities.Keep(server.m_Id, null);
    }

    JsonObject CreateAuthParams(bool asSomebodyElse)
    {
        // A desktop has no advertising id, but the servers want the member.
        JsonObject body = new() { ["idfa"] = null, ["locale"] = Localization.GetSystemLanguageName(PlatformPlugins.Current.LanguageTag) };
        Add("geolocation", Country);
        Add("idfv", Helper.GetDeviceId());
        if (asSomebodyElse) return body;
        Add("token", RequestsManager.Instance.Token);
        Add("id", GetCurrentServerIdentityId());
        return body;

        void Add(string key, string? value)
        {
            if (!string.IsNullOrEmpty(value)) body[key] = value;
        }
    }

    /// <param name="isChosen">the player has chosen this castle instead of the previous one</param>
    void AuthResponseHandler(JsonObject reply, AuthMode mode, bool skipCentralSave, bool isChosen = false)
    {
        // Both are read before anything changes, because a reply without one of them is no login.
        string token = Required(reply, "token"), identityId = Required(reply, "id");
        RequestsManager.Instance.Token = token;
        LocalGameState.AuthProviders.Clear();
        foreach (JsonObject provider in (reply.Get<JsonArray>("all_providers") ?? []).OfType<JsonObject>())
            if (provider.Get<string>("provider") is { Length: > 0 } code) LocalGameState.AuthProviders.Add(code);

        FacebookId = VessorPlayerId = null;
        if (reply.Get<JsonObject>("identity") is { } identity && identity.Get<string>("id") is { Length: > 0 } id)
        {
            if (identity.Get<string>("provider") == "fb") FacebookId = id;
            if (identity.Get<string>("provider") == "vessor") VessorPlayerId = id;
        }
        NoteReplaced(identityId, isChosen);
        SaveIdentityIdForCurrentServer(identityId);
        m_MonkeyBusiness.Set(reply.Get<string>("monkeyBusiness"));
        if (!skipCentralSave) CentralImHere(mode);
        TargetServerId = null;
    }

    static void NoteReplaced(string identityId, bool isChosen)
    {
        if (GetCurrentServerIdentityId() is not { Length: > 0 } replaced || replaced == identityId) return;
        OldIdentities.Note(LocalGameState.CurrentGameServerInfo!.m_Id, replaced);
        if (isChosen) OldIdentities.Leave(replaced);
    }

    static string Required(JsonObject reply, string key) =>
        reply.Get<string>(key) ?? throw new JsonReadException($"The login's reply has no '{key}'");

    void ForgetClosedServer(Error error)
    {
        if (error.m_ServerErrorCode == ServerErrorCode.ServerClosed) TargetServerId = null;
    }
}
