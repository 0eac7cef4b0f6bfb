using System.Net;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;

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
            lock (s_Turn) (s_Client, s_Pinned) = (Create(value), null);
        }
    } = 4;

    static readonly Lock s_Turn = new();
    static HttpClient s_Client = Create(4);
    static (string Fingerprint, HttpClient Client)? s_Pinned;

    /// <param name="fingerprint">
    /// of the only certificate that is trusted on this line: it is the server's own, and an invitation has named it. None for the system's checks
    /// </param>
    public static HttpClient For(string? fingerprint)
    {
        lock (s_Turn)
        {
            if (fingerprint is null) return s_Client;
            if (s_Pinned?.Fingerprint != fingerprint) s_Pinned = (fingerprint, Create(MaxConnections, fingerprint));
            return s_Pinned.Value.Client;
        }
    }

    static SslClientAuthenticationOptions Trust(string fingerprint) => new()
    {
        RemoteCertificateValidationCallback = (_, certificate, _, _) =>
            string.Equals(certificate?.GetCertHashString(HashAlgorithmName.SHA256), fingerprint, StringComparison.OrdinalIgnoreCase),
    };

    static HttpClient Create(int maxConnections, string? fingerprint = null) => new(new SocketsHttpHandler
    {
        MaxConnectionsPerServer = maxConnections,
        UseCookies = false,
        AutomaticDecompression = DecompressionMethods.All,
        // Names may move to another address while the game runs.
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        ConnectCallback = Connect,
        SslOptions = fingerprint is null ? new() : Trust(fingerprint),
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
