using System.Text;

namespace Tyrmoria.Core;

/// <summary>Builds the calls of the servers' fixed routes. Whoever asks for one hands it to the request manager.</summary>
public static class ServerAPI
{
    public static NetworkRequest Action(string body, NetworkRequest.CallbackResponseJson? callback, NetworkRequest.ErrorHandler? handler) => CreatePost(ApiRoute.Action, body, callback, handler);
    public static NetworkRequest Tutorial(string body, NetworkRequest.CallbackResponseJson? callback, NetworkRequest.ErrorHandler? handler) => CreatePost(ApiRoute.Tutorial, body, callback, handler);

    public static NetworkRequest Ping(string? token, NetworkRequest.CallbackResponseJsonWithTime callback, NetworkRequest.ErrorHandler? handler) =>
        CreateGet(ApiRoute.Time, string.IsNullOrEmpty(token) ? "" : Query(("token", token), ("error", "1")), callback, handler);

    /// <param name="hash">MD5 of the balance in use: the server refuses a client that plays by other rules.</param>
    public static NetworkRequest Profile(string? token, string hash, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler) =>
        CreateGet(ApiRoute.Profile, Query(("token", token), ("hash", hash)), callback, handler);

    public static NetworkRequest ProfileLite(string? token, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler) =>
        CreateGet(ApiRoute.Profile, Query(("token", token), ("lite", "1")), callback, handler);

    public static NetworkRequest Auth(AuthMode mode, string body, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler) =>
        CreatePost(mode switch
        {
            AuthMode.Guest => ApiRoute.AuthGuest,
            AuthMode.GameCenter => ApiRoute.AuthGC,
            AuthMode.Facebook => ApiRoute.AuthFacebook,
            AuthMode.Apple => ApiRoute.AuthApple,
            AuthMode.GooglePlayGames or AuthMode.Google => ApiRoute.AuthGoogle,
            AuthMode.Vessor => ApiRoute.AuthVessor,
            _ => throw new ArgumentOutOfRangeException(nameof(mode), mode, "Nobody can log in that way"),
        }, body, callback, handler);

    public static NetworkRequest BalanceExport(string? token, string appVersion, string? customVersion, string? store, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler)
    {
        string query = Query(("token", token), ("client", appVersion));
        if (!string.IsNullOrEmpty(customVersion)) query += $"&version={Helper.EscapeUrl(customVersion)}";
        if (!string.IsNullOrEmpty(store)) query += $"&store={Helper.EscapeUrl(store)}";
        return CreateGet(ApiRoute.Export, query, callback, handler);
    }

    public static NetworkRequest CentralWhereAmI(string body, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler) => CreatePost(ApiRoute.CentralWhereAmI, body, callback, handler);
    public static NetworkRequest CentralImHere(string body, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler) => CreatePost(ApiRoute.CentralImHere, body, callback, handler);

    /// <summary>Asks a server for a text that only it gives, and so finds out whether the line is direct.</summary>
    public static NetworkRequest AllGreekToMe(string host, NetworkRequest.CallbackResponseRaw callback, NetworkRequest.ErrorHandler? handler) =>
        ForServer(NetworkRequest.Get(host + ApiRoute.AllGreekToMe, callback, handler));

    public static NetworkRequest PushInteresting(string body, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler) => CreatePost(ApiRoute.PushInteresting, body, callback, handler);

    public static NetworkRequest DownloadTranslations(string keys, string languages, string? token, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler = null)
    {
        string query = Query(("keys", keys), ("langs", languages));
        if (!string.IsNullOrEmpty(token)) query += $"&token={Helper.EscapeUrl(token)}";
        return CreateGet(ApiRoute.DownloadTranslations, query, callback, handler);
    }

    public static NetworkRequest Log(string route, string body) => ForServer(NetworkRequest.Post(LocalGameState.GetGameServerLogsApiPath() + route, body, null));

    public static NetworkRequest CreateGet(string route, string query, NetworkRequest.CallbackResponseJson callback, NetworkRequest.ErrorHandler? handler) =>
        ForServer(NetworkRequest.Get(Address(route) + query, callback, handler));

    public static NetworkRequest CreateGet(string route, string query, NetworkRequest.CallbackResponseJsonWithTime callback, NetworkRequest.ErrorHandler? handler) =>
        ForServer(NetworkRequest.Get(Address(route) + query, callback, handler));

    public static NetworkRequest CreatePost(string route, string body, NetworkRequest.CallbackResponseJson? callback, NetworkRequest.ErrorHandler? handler)
    {
        NetworkRequest call = ForServer(NetworkRequest.Post(Address(route), body, callback, handler));
        call.IsSeqRequired = ApiRoute.IsSignedRoute(route);
        return call;
    }

    static string Address(string route) => (ApiRoute.IsCentralRoute(route) ? LocalGameState.GetCentralServerApiPath() : LocalGameState.GetGameServerApiPath()) + route;

    static NetworkRequest ForServer(NetworkRequest call)
    {
        call.IsServerApiRequest = true;
        return call;
    }

    static string Query(params ReadOnlySpan<(string Key, string? Value)> values)
    {
        StringBuilder query = new();
        foreach ((string key, string? value) in values) query.Append(query.Length == 0 ? '?' : '&').Append(key).Append('=').Append(Helper.EscapeUrl(value));
        return query.ToString();
    }
}
