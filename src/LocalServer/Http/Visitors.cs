using System.Net;

namespace Tyrmoria.LocalServer;

/// <summary>
/// A browser on this machine reaches the server as well, and what a web page sends comes from there. It says where the page is from; games say nothing. A page
/// whose own name was made to lead here is known by that name.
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
