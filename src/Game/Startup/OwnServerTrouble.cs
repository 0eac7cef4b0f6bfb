using System.Net;
using System.Net.Sockets;

namespace Tyrmoria.Game;

/// <summary>
/// Why the server of this machine can't do its part, where the player can mend it himself: the game doesn't reach it, or a file that he has
/// changed can't be read.
/// </summary>
static class OwnServerTrouble
{
    static readonly TimeSpan s_LongestTry = TimeSpan.FromSeconds(3);

    /// <summary>Puts the reason in place of what stands there, as soon as it is found. Without one the words stay.</summary>
    public static void TellIn(Label text)
    {
        if (OwnServer.Current is null) return;
        string before = text.Text;
        _ = Task.Run(async () =>
        {
            bool isCutOff = await IsCutOff();
            string? mistake = isCutOff ? null : BalanceSource.FindMistake();
            if (!isCutOff && mistake is null) return;
            FrameLoop.Post(() =>
            {
                if (!text.IsDestroyed && text.Text == before) text.Text = isCutOff ? Localization.Get("own_server_cut_off") : $"content/{mistake}";
            });
        });
    }

    /// <summary>A firewall may close this machine's own network, or the system has switched it off, or other programs hold every port.</summary>
    static async Task<bool> IsCutOff()
    {
        try
        {
            using TcpListener door = new(IPAddress.Loopback, 0);
            door.Start();
            using TcpClient guest = new();
            await guest.ConnectAsync((IPEndPoint)door.LocalEndpoint).WaitAsync(s_LongestTry);
            return false;
        }
        catch (Exception reason) when (reason is SocketException or TimeoutException) { return true; }
    }
}
