using System.Net;
using System.Net.Sockets;

namespace Tyrmoria.DevTools;

/// <summary>
/// A connection between the client and its server that breaks from time to time: before a call has arrived, or after the server has handled it and before the
/// client gets the reply. The address stays the same when another server takes over.
/// </summary>
sealed class LossyLine : IDisposable
{
    readonly TcpListener m_Listener = new(IPAddress.Loopback, 0);
    readonly Random m_Dice;
    volatile int m_ServerPort;
    int m_Losses;

    /// <param name="seed">of the random losses</param>
    public LossyLine(int seed)
    {
        m_Dice = new Random(seed);
        m_Listener.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)m_Listener.LocalEndpoint).Port}";
        _ = Accept();
    }

    public string Address { get; }
    public int Losses => m_Losses;

    /// <summary>How many of a thousand pieces of data are lost.</summary>
    public int LossPerMille { get; set; }

    /// <summary>Sets the server to which the connection leads from now on.</summary>
    public void LeadTo(string server) => m_ServerPort = new Uri(server).Port;

    public void Dispose() => m_Listener.Stop();

    async Task Accept()
    {
        while (true)
        {
            try { _ = Carry(await m_Listener.AcceptTcpClientAsync()); }
            catch (Exception end) when (end is SocketException or ObjectDisposedException) { return; }
        }
    }

    async Task Carry(TcpClient client)
    {
        using (client)
        using (TcpClient server = new())
        {
            try
            {
                client.NoDelay = server.NoDelay = true;
                await server.ConnectAsync(IPAddress.Loopback, m_ServerPort);
                await Task.WhenAny(Copy(client.GetStream(), server.GetStream()), Copy(server.GetStream(), client.GetStream()));
            }
            catch (SocketException) { }
        }
    }

    async Task Copy(NetworkStream from, NetworkStream to)
    {
        byte[] piece = new byte[64 * 1024];
        try
        {
            for (int read; (read = await from.ReadAsync(piece)) > 0 && !IsLost();) await to.WriteAsync(piece.AsMemory(0, read));
        }
        catch (Exception end) when (end is IOException or ObjectDisposedException) { }
    }

    bool IsLost()
    {
        lock (m_Dice)
            if (m_Dice.Next(1000) >= LossPerMille) return false;
        Interlocked.Increment(ref m_Losses);
        return true;
    }
}
