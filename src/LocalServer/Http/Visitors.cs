using System.Net;

namespace Tyrmoria.LocalServer;

/// <summary>
/// Tells games from web pages: a browser on this machine can reach the server as well, and any page in it could send requests. Browsers tell the origin of the
/// page, games don't. If a page's host name was made to lead to this machine, the request contains that name.
/// </summary>
static class Visitors
{
    public static bool IsGame(HttpRequest request) =>
        request.Headers.Origin.Count == 0 && (!IsOnThisMachine(request) || IsNameOfThisMachine(request.Host.Host));

    static bool IsOnThisMachine(HttpRequest request) => request.HttpContext.Connection.LocalIpAddress is { } address && IPAddress.IsLoopback(address);

    static bool IsNameOfThisMachine(string host) =>
        host.Equals("localhost", StringComparison.OrdinalIgnoreCase)
            || IPAddress.TryParse(host.Trim('[', ']'), out IPAddress? address) && IPAddress.IsLoopback(address);
}
