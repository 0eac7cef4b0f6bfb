/*
 * Turns a route, its parameters and the callbacks into a NetworkRequest, without sending it. Most
 * methods go through CreateGet or CreatePost, which let Address put the right server's path before
 * the route. AllGreekToMe and Log bring their own base address instead. Each path ends in
 * ForServer, which marks the request as a call of the servers' API. Nothing is kept here between
 * calls, but the addresses come from LocalGameState at the moment a request is built, so the
 * current server has to be set before.
 */
using System.Text;
using OnText = Tyrmoria.Client.NetworkRequest.CallbackResponseRaw;
using OnTimedReply = Tyrmoria.Client.NetworkRequest.CallbackResponseJsonWithTime;

namespace Tyrmoria.Client;

/// <summary>Builds the calls of the servers' fixed routes. The caller hands them to the request manager.</summary>
public static class ServerAPI
{
    public static NetworkRequest Action(string body, OnReply? done, OnError? failed) => CreatePost(ApiRoute.Action, body, done, failed);
    public static NetworkRequest Tutorial(string body, OnReply? done, OnError? failed) => CreatePost(ApiRoute.Tutorial, body, done, failed);

    /// <summary>
    /// Without a token the query is left out altogether, so the time can be asked for before any
    /// login.
    /// </summary>
    public static NetworkRequest Ping(string? token, OnTimedReply done, OnError? failed) =>
        CreateGet(ApiRoute.Time, string.IsNullOrEmpty(token) ? "" : Query(("token", token), ("error", "1")), done, failed);

    /// <param name="hash">MD5 of the balance in use: the server refuses a client that uses another balance.</param>
    public static NetworkRequest Profile(string? token, string hash, OnReply done, OnError? failed) =>
        CreateGet(ApiRoute.Profile, Query(("token", token), ("hash", hash)), done, failed);

    /// <summary>
    /// Calls the same route as Profile, but with lite=1 in place of the balance's hash.
    /// </summary>
    public static NetworkRequest ProfileLite(string? token, OnReply done, OnError? failed) =>
        CreateGet(ApiRoute.Profile, Query(("token", token), ("lite", "1")), done, failed);

    /// <summary>
    /// The route is chosen before the request exists, so a mode without one throws at the caller
    /// and never reaches failed. Both Google modes share a route.
    /// </summary>
    public static NetworkRequest Auth(AuthMode mode, string body, OnReply done, OnError? failed) => CreatePost(mode switch
    {
        AuthMode.Guest => ApiRoute.AuthGuest,
        AuthMode.GameCenter => ApiRoute.AuthGC,
        AuthMode.Facebook => ApiRoute.AuthFacebook,
        AuthMode.Apple => ApiRoute.AuthApple,
        AuthMode.GooglePlayGames or AuthMode.Google => ApiRoute.AuthGoogle,
        AuthMode.Vessor => ApiRoute.AuthVessor,
        _ => throw new ArgumentOutOfRangeException(nameof(mode), mode, "Nobody can log in that way"),
    }, body, done, failed);

    public static NetworkRequest BalanceExport(string? token, string appVersion, string? customVersion, string? store, OnReply done, OnError? failed)
    {
        string query = Query(("token", token), ("client", appVersion));
        // The optional values can be joined with '&' because Query has already written the '?' and
        // two pairs: "?token=T&client=1.0" becomes "?token=T&client=1.0&store=S".
        if (!string.IsNullOrEmpty(customVersion)) query += $"&version={Helper.EscapeUrl(customVersion)}";
        if (!string.IsNullOrEmpty(store)) query += $"&store={Helper.EscapeUrl(store)}";
        return CreateGet(ApiRoute.Export, query, done, failed);
    }

    public static NetworkRequest CentralWhereAmI(string body, OnReply done, OnError? failed) =>
        CreatePost(ApiRoute.CentralWhereAmI, body, done, failed);
    public static NetworkRequest CentralImHere(string body, OnReply done, OnError? failed) =>
        CreatePost(ApiRoute.CentralImHere, body, done, failed);

    /// <summary>The other players on a friends' server.</summary>
    public static NetworkRequest FriendsPlayers(string? token, OnReply done, OnError? failed) =>
        CreateGet(ApiRoute.FriendsPlayers, Query(("token", token)), done, failed);

    /// <summary>Asks a server for a text that only it returns, to find out whether the connection is direct.</summary>
    public static NetworkRequest AllGreekToMe(string host, OnText done, OnError? failed) =>
        ForServer(NetworkRequest.Get(host + ApiRoute.AllGreekToMe, done, failed));

    public static NetworkRequest PushInteresting(string body, OnReply done, OnError? failed) =>
        CreatePost(ApiRoute.PushInteresting, body, done, failed);

    public static NetworkRequest DownloadTranslations(string keys, string languages, string? token, OnReply done, OnError? failed = null)
    {
        string query = Query(("keys", keys), ("langs", languages));
        // Added by hand because Query writes a pair even when its value is null.
        if (!string.IsNullOrEmpty(token)) query += $"&token={Helper.EscapeUrl(token)}";
        return CreateGet(ApiRoute.DownloadTranslations, query, done, failed);
    }

    /// <summary>
    /// Doesn't pass through CreatePost, so IsSeqRequired isn't set here, and the caller gets no
    /// callback for the reply.
    /// </summary>
    public static NetworkRequest Log(string route, string body) =>
        ForServer(NetworkRequest.Post(LocalGameState.GetGameServerLogsApiPath() + route, body, null));

    public static NetworkRequest CreateGet(string route, string query, OnReply done, OnError? failed) =>
        ForServer(NetworkRequest.Get(Address(route) + query, done, failed));

    /// <summary>
    /// Differs from the other overload only in the type of done, which selects the
    /// NetworkRequest.Get that also reports a time.
    /// </summary>
    public static NetworkRequest CreateGet(string route, string query, OnTimedReply done, OnError? failed) =>
        ForServer(NetworkRequest.Get(Address(route) + query, done, failed));

    public static NetworkRequest CreatePost(string route, string body, OnReply? done, OnError? failed)
    {
        NetworkRequest call = ForServer(NetworkRequest.Post(Address(route), body, done, failed));
        // Depends on the route alone, so a new signed route must be known to
        // ApiRoute.IsSignedRoute. GET requests don't get this flag here.
        call.IsSeqRequired = ApiRoute.IsSignedRoute(route);
        return call;
    }

    /// <summary>
    /// A request keeps the address it was built with, even if the current server changes before it
    /// is sent.
    /// </summary>
    static string Address(string route) =>
        (ApiRoute.IsCentralRoute(route) ? LocalGameState.GetCentralServerApiPath() : LocalGameState.GetGameServerApiPath()) + route;

    static NetworkRequest ForServer(NetworkRequest call)
    {
        call.IsServerApiRequest = true;
        return call;
    }

    static string Query(params ReadOnlySpan<(string Key, string? Value)> values)
    {
        StringBuilder query = new();
        // The still empty builder marks the first pair, which gets '?', and later ones get '&'.
        // Only values are escaped, so keys must be fit for a URL as they stand.
        foreach ((string key, string? value) in values) query.Append(query.Length == 0 ? '?' : '&').Append(key).Append('=').Append(Helper.EscapeUrl(value));
        return query.ToString();
    }
}
