using System.Net;
using System.Net.Sockets;

namespace Tyrmoria.Game;

/// <summary>
/// Finds out why the server on this machine doesn't work, if the player can solve that: the game can't connect to it, or a file that was changed by hand can't
/// be read.
/// </summary>
static class OwnServerTrouble
{
    static readonly TimeSpan s_LongestTry = TimeSpan.FromSeconds(3);

    /// <summary>Replaces the label's text by the reason, as soon as it is found. If there is none, the text stays.</summary>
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

    /// <summary>
    /// True if no connections within this machine are possible. A firewall may block them, the system may have switched them off, or other programs may use
    /// every port.
    /// </summary>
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
