using System.Text;
using System.Text.Json.Nodes;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Shows gold and crystals, if client and server have different amounts of them.</summary>
sealed class CurrencyDesync : Behaviour
{
    [FromLayout] Widget m_Panel = null!;
    [FromLayout] Label m_Gold = null!;
    [FromLayout] Label m_Crystals = null!;

    bool m_IsDone;
    JsonObject? m_Server;

    protected override void OnEnabled()
    {
        m_Panel.SetActive(false);
        (m_IsDone, m_Server) = (false, null);
    }

    /// <summary>
    /// The client books before the server does, so both can be compared only while no call is under way, not even the one that has just brought the reply. In a
    /// lesson all calls wait for its end.
    /// </summary>
    protected override void Update()
    {
        if (m_IsDone) return;
        if (RequestsManager.Instance.HasAnyOrderedRequests() || TutorialManager.Instance.IsActive()) m_Server = null;
        else if (m_Server is { } server) Compare(server);
        else DevRequests.TellCurrencies(reply => m_Server = reply, () => m_IsDone = true);
    }

    void Compare(JsonObject server)
    {
        m_IsDone = true;
        PlayerProfile player = PlayerProfile.Instance;
        UpdateCurrency(m_Gold, player.Gold, server.GetInt("gold"));
        UpdateCurrency(m_Crystals, player.Gems, server.GetInt("crystals"));
        m_Panel.SetActive(m_Gold.ActiveSelf || m_Crystals.ActiveSelf);
    }

    static void UpdateCurrency(Label box, int client, int server)
    {
        box.SetActive(client != server);
        box.Text =
            $"<color=red>client = {client}</color>\n<color=green>server = {server}</color>\n<color=yellow>diff = {Math.Abs((long)client - server)}</color>";
    }

    void OnClickCopyLog()
    {
        StringBuilder text = new();
        if (m_Gold.ActiveSelf) text.Append($"Gold.\n{m_Gold.Text}\n\n");
        if (m_Crystals.ActiveSelf) text.Append($"Crystals.\n{m_Crystals.Text}\n\n");
        if (RequestsManager.Instance.GetRequestsLog() is { } log) text.Append(Helper.WriteJson(log));
        PlatformPlugins.SetTextToClipboard(text.ToString());
    }

    void OnClickUpdateBalance()
    {
        LocalGameState.m_BalanceVersionChanged = true;
        UIManager.Instance?.ShowUpdatePanel(GameUpdatePanel.Mode.Restart);
    }
}
