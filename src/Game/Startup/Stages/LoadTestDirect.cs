/*
 * Sends a test request to the direct address of the central server or the chosen game server, and
 * stores Direct or Proxy as the connection type for that server. It needs the server configuration
 * and, in Game mode, the current server, so LoadServer must be done before. A failed test is no
 * error of the stage: it only selects the proxy.
 */
namespace Tyrmoria.Game;

enum DirectTestMode { Central = 0, Game = 1 }

/// <summary>Finds out whether a server can be reached without the proxy.</summary>
sealed class LoadTestDirect(DirectTestMode m_Mode) : LoadingStage
{
    protected override void OnStart()
    {
        ServerConfig servers = LocalGameState.ServerConfig!;
        string? address = m_Mode == DirectTestMode.Central ? servers.GetCentralServerApiPath(ServerConnectionType.Direct)
            : LocalGameState.CurrentGameServerInfo!.m_ApiDirect;
        // A test that is switched off or has no address counts as failed.
        if (!servers.m_UseDirectTest || string.IsNullOrEmpty(address))
        {
            FinishTest(false);
            return;
        }
        NetworkRequest test = ServerAPI.AllGreekToMe(address,
            (status, text) => FinishTest(status == ConnectionTest.StatusCode && text == ConnectionTest.Response), _ =>
            {
                FinishTest(false);
                return true;
            });
        test.MaxCallbackRepeats = 1;
        RequestsManager.Instance.SendWithoutOrder(test);
    }

    void FinishTest(bool success)
    {
        ServerConnectionType type = success ? ServerConnectionType.Direct : ServerConnectionType.Proxy;
        if (m_Mode == DirectTestMode.Central) LocalGameState.CentralServerConnectionType = type;
        else LocalGameState.GameServerConnectionType = type;
        Finish();
    }
}
