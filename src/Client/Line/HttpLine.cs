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

    /// <summary>The largest number of connections to one server.</summary>
    public static int MaxConnections
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // A client that has sent something can't be changed. The old clients end by themselves when their transfers are done.
            lock (s_Clients) s_Clients.Clear();
        }
    } = 4;

    static readonly Dictionary<(string? Fingerprint, bool IsListening), HttpClient> s_Clients = [];

    /// <param name="fingerprint">
    /// of the only certificate that is trusted here: it is the server's own, and an invitation has named it. Null for the system's checks
    /// </param>
    /// <param name="isListening">for long polling: such a request would occupy a connection that other requests need</param>
    public static HttpClient For(string? fingerprint, bool isListening)
    {
        lock (s_Clients)
        {
            if (!s_Clients.TryGetValue((fingerprint, isListening), out HttpClient? client))
                s_Clients[(fingerprint, isListening)] = client = Create(isListening ? int.MaxValue : MaxConnections, fingerprint);
            return client;
        }
    }

    static SslClientAuthenticationOptions Trust(string fingerprint) => new()
    {
        RemoteCertificateValidationCallback = (_, certificate, _, _) =>
            string.Equals(certificate?.GetCertHashString(HashAlgorithmName.SHA256), fingerprint, StringComparison.OrdinalIgnoreCase),
    };

    static HttpClient Create(int maxConnections, string? fingerprint) => new(new SocketsHttpHandler
    {
        MaxConnectionsPerServer = maxConnections,
        UseCookies = false,
        AutomaticDecompression = DecompressionMethods.All,
        // A host name may move to another address while the game runs.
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
