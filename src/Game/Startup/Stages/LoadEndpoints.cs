using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>
/// Downloads the document that names the servers: from its storage, or else from the game server, at both of its addresses at once. The first document that
/// can be used counts.
/// </summary>
sealed class LoadEndpoints : LoadingStage
{
    static readonly TimeSpan s_FriendsPatience = TimeSpan.FromSeconds(5);

    readonly List<Error> m_Errors = [];
    readonly List<NetworkRequest> m_Requests = [];
    bool m_HasAskedServer, m_IsResponseReceived;

    protected override void ResetBeforeRestart()
    {
        LocalGameState.UpdateServerConfig(null);
        m_Errors.Clear();
        m_Requests.Clear();
        m_HasAskedServer = m_IsResponseReceived = false;
    }

    protected override void OnStart()
    {
        // The game server has the document as well, so the game doesn't wait long for this copy.
        if (GameConfig.Instance.m_StorageApiPath is { Length: > 0 } storage) Ask($"{storage}/endpoints/", repeats: 1);
        else AskServer();
    }

    void AskServer()
    {
        m_HasAskedServer = true;
        string[] servers = [.. new[] { GameConfig.Instance.m_DefaultDirectApiPath, GameConfig.Instance.m_DefaultApiPath }
            .OfType<string>().Where(static server => server.Length > 0).Distinct()];
        foreach (string server in servers) Ask($"{server}/static/endpoints/");
        if (servers.Length == 0) GiveUp();
    }

    void Ask(string folder, int? repeats = null)
    {
        // The unique number prevents caches on the way from sending an old document.
        string address = $"{folder}{LocalGameState.GetEnvironmentString().ToLowerInvariant()}.json?v={Guid.NewGuid()}";
        NetworkRequest call = NetworkRequest.Get(address, Take, error =>
        {
            HandleError(error);
            return true;
        });
        // Refusals of a game server have error codes, those of a storage have none.
        call.IsServerApiRequest = m_HasAskedServer;
        if (repeats is { } few) call.MaxCallbackRepeats = few;
        // A friend's game may well be closed. Players should be told soon, so that they can go to their own castle.
        if (Whereabouts.Joined is not null) (call.MaxCallbackRepeats, call.ConnectTimeout) = (2, s_FriendsPatience);
        m_Requests.Add(call);
        RequestsManager.Instance.SendWithoutOrder(call);
    }

    void Take(JsonObject document)
    {
        if (m_IsResponseReceived) return;
        try
        {
            LocalGameState.UpdateServerConfig(document);
            if (LoadServer.Choose() is null) throw new JsonReadException("The endpoint document names no server to play on");
        }
        catch (JsonReadException reason)
        {
            // This document is damaged; one from another address may be whole.
            LocalGameState.UpdateServerConfig(null);
            GameError error = new(GameErrorCode.LOAD_SERVER_ERROR);
            error.SetException(reason);
            HandleError(error);
            return;
        }
        m_IsResponseReceived = true;
        foreach (NetworkRequest call in m_Requests) RequestsManager.Instance.AbortRequest(call);
        SetPatience(document);
        Finish();
    }

    /// <summary>Sets the timeouts. The servers are known already, so an error in these settings must not keep the player out of the game.</summary>
    static void SetPatience(JsonObject document)
    {
        try
        {
            HttpTransfer.SetUsualPatience(document.GetInt("connect_timeout", 20), document.GetInt("request_timeout", 20));
            RequestsGlobalSettings.Update(document.Get<JsonObject>("net"));
        }
        catch (JsonReadException reason)
        {
            Log.Warning($"The line keeps its usual settings: {reason.Message}");
            RequestsGlobalSettings.ResetToDefault();
        }
    }

    void HandleError(Error error)
    {
        m_Errors.Add(error);
        if (m_IsResponseReceived || m_Errors.Count < m_Requests.Count) return;
        if (m_HasAskedServer) GiveUp();
        else AskServer();
    }

    void GiveUp()
    {
        LocalGameState.UpdateServerConfig(null);
        if (m_Errors.Find(static error => error.m_ServerErrorCode == ServerErrorCode.NotInvited) is { } closed)
        {
            Finish(closed);
            return;
        }
        GameError failure = new(GameErrorCode.LOADING_NETWORK_ERROR);
        failure.SetUserData(new JsonArray([.. m_Errors.Select(static error => (JsonNode)error.DumpDetailsToJson())]));
        Finish(failure);
    }
}
