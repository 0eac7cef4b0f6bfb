using System.Net;
using System.Net.Http;
using System.Net.Sockets;

namespace Tyrmoria.Client;

/// <summary>The connections that all transfers share.</summary>
static class HttpLine
{
    public static readonly HttpRequestOptionsKey<TimeSpan> ConnectTimeout = new("connect timeout");

    /// <summary>At most so many connections to one server.</summary>
    public static int MaxConnections
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // A line that has sent something cannot be changed. The old one ends by itself when its transfers are through.
            Client = Create(value);
        }
    } = 4;

    public static HttpClient Client { get; private set; } = Create(4);

    /// <summary>For whoever waits until the server has something to tell: he would keep a connection that others need.</summary>
    public static HttpClient Listeners { get; } = Create(int.MaxValue);

    static HttpClient Create(int maxConnections) => new(new SocketsHttpHandler
    {
        MaxConnectionsPerServer = maxConnections,
        UseCookies = false,
        AutomaticDecompression = DecompressionMethods.All,
        // Names may move to another address while the game runs.
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        ConnectCallback = Connect,
        Proxy = new SystemProxy(),
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancellation)
    {
        using CancellationTokenSource patience = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        if (context.InitialRequestMessage.Options.TryGetValue(ConnectTimeout, out TimeSpan limit)) patience.CancelAfter(limit);
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(context.DnsEndPoint, patience.Token);
            return HttpTransfer.Wire(new NetworkStream(socket, ownsSocket: true));
        }
        catch (OperationCanceledException) when (!cancellation.IsCancellationRequested)
        {
            socket.Dispose();
            throw new ConnectTimeoutException();
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}

/// <summary>The system's proxy, except for the game server on this machine, which no proxy could reach.</summary>
sealed class SystemProxy : IWebProxy
{
    public ICredentials? Credentials { get; set; }
    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : HttpClient.DefaultProxy.GetProxy(destination);
    public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
}

sealed class ConnectTimeoutException() : TimeoutException("No connection within the time allowed");
