using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The server's entrance for games on other machines: encrypted, at a port that never changes. It is open only while a friend is invited or has joined, so a
/// player who plays alone never has one.
/// </summary>
sealed class FriendsDoor(GameWorld world, string folder, RequestDelegate answer) : IAsyncDisposable
{
    const int UsualPort = 7351;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(0.3), s_LastWords = TimeSpan.FromMinutes(1);

    readonly SemaphoreSlim m_Turn = new(1);
    readonly CancellationTokenSource m_Ending = new();
    WebApplication? m_Application;
    X509Certificate2? m_Certificate;

    public bool IsOpen => m_Application is not null;

    public string Fingerprint => OwnCertificate.FingerprintOf(m_Certificate ??= OwnCertificate.LoadOrCreate(folder));

    bool IsNeeded => world.Doorkeeper.Change(friends => friends.NeedsDoor(world.Now));

    /// <summary>Called when the server starts. It tries again while another program uses the port, such as the server that was here before.</summary>
    public async Task OpenIfNeeded()
    {
        string? told = null;
        // The server may have ended before its own start was complete.
        while (!m_Ending.IsCancellationRequested && IsNeeded && !IsOpen)
        {
            try { await Open(); }
            catch (RefusedException reason)
            {
                if (told != reason.Message) Log.Warning($"Friends can't come in yet: {told = reason.Message}");
                await Task.Delay(TimeSpan.FromSeconds(2), m_Ending.Token);
            }
        }
    }

    /// <summary>Opens the door and returns its port.</summary>
    public async Task<int> Open()
    {
        await m_Turn.WaitAsync();
        try
        {
            int port = world.Doorkeeper.Change(static friends => friends.Port);
            if (IsOpen) return port;
            if (port != 0) return await Listen(port);
            // The port is chosen only once.
            try { port = await Listen(UsualPort); }
            catch (RefusedException) { port = await Listen(0); }
            return world.Doorkeeper.Change(friends => friends.Port = port);
        }
        finally { m_Turn.Release(); }
    }

    /// <summary>
    /// Closes the door after a minute, if no friend needs it. A friend who was shut out can still be told why: the game calls every half minute.
    /// </summary>
    public async Task CloseSoonIfIdle()
    {
        try { await Task.Delay(s_LastWords, m_Ending.Token); }
        catch (OperationCanceledException) { return; }
        await CloseIfIdle();
    }

    public async Task CloseIfIdle()
    {
        if (!IsNeeded) await Close();
    }

    async Task<int> Listen(int port)
    {
        m_Certificate ??= OwnCertificate.LoadOrCreate(folder);
        WebApplication application = GameServer.Build(folder,
            host => host.UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel => kestrel.ListenAnyIP(port, door =>
            {
                door.Protocols = HttpProtocols.Http1;
                Strangers.Watch(door);
                door.UseHttps(m_Certificate);
            })));
        application.Run(answer);
        try { await application.StartAsync(); }
        catch (Exception reason) when (reason is IOException or SocketException)
        {
            await application.DisposeAsync();
            throw new RefusedException(ErrorCode.DoorBlocked, reason.Message, more: new() { ["port"] = port });
        }
        m_Application = application;
        port = new Uri(application.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First()).Port;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Friends come in at port {port}"));
        return port;
    }

    public async Task Close()
    {
        await m_Turn.WaitAsync();
        try
        {
            if (m_Application is not { } application) return;
            m_Application = null;
            // A request may still be waiting for news in the chat.
            using CancellationTokenSource patience = new(s_Patience);
            await application.StopAsync(patience.Token);
            await application.DisposeAsync();
        }
        finally { m_Turn.Release(); }
    }

    /// <summary>
    /// The address for an invitation; null if the text is no address. "https://" in front means a proxy with a host name and a certificate that other machines
    /// trust anyway.
    /// </summary>
    public static (string Address, bool IsVouchedFor)? AddressFor(string text, int port)
    {
        bool isVouchedFor = text.StartsWith("https://", StringComparison.OrdinalIgnoreCase);
        // An IPv6 address contains colons itself, so it needs brackets.
        if (IPAddress.TryParse(text, out IPAddress? ip) && ip.AddressFamily == AddressFamily.InterNetworkV6) text = $"[{text}]";
        if (!Uri.TryCreate(isVouchedFor ? text : $"https://{text}", UriKind.Absolute, out Uri? address) || address.HostNameType == UriHostNameType.Unknown
            || address.UserInfo.Length + address.Query.Length + address.Fragment.Length > 0 || !isVouchedFor && address.AbsolutePath != "/") return null;
        bool namesPort = !address.IsDefaultPort || text.EndsWith(":443", StringComparison.Ordinal);
        string place = isVouchedFor || namesPort ? address.Authority : string.Create(CultureInfo.InvariantCulture, $"{address.Host}:{port}");
        return ($"https://{place}{address.AbsolutePath.TrimEnd('/')}", isVouchedFor);
    }

    public async ValueTask DisposeAsync()
    {
        await m_Ending.CancelAsync();
        await Close();
        m_Certificate?.Dispose();
    }
}
