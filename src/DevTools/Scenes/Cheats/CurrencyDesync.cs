using System.Text;
using System.Text.Json.Nodes;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Gold and crystals where client and server reckon differently. What agrees isn't shown.</summary>
sealed class CurrencyDesync : Behaviour
{
    [FromLayout] Widget m_Panel = null!;
    [FromLayout] Label m_Gold = null!;
    [FromLayout] Label m_Crystals = null!;

    bool m_IsAsked;

    protected override void OnEnabled()
    {
        m_Panel.SetActive(false);
        m_IsAsked = false;
    }

    /// <summary>
    /// The client books before the server does, so both can be compared only while no call is on its way. In a lesson all calls wait for its end.
    /// </summary>
    protected override void Update()
    {
        if (m_IsAsked || RequestsManager.Instance.HasAnyOrderedRequests() || TutorialManager.Instance.IsActive()) return;
        m_IsAsked = true;
        DevRequests.TellCurrencies(Compare);
    }

    void Compare(JsonObject server)
    {
        m_IsAsked = !RequestsManager.Instance.HasAnyOrderedRequests();
        if (!m_IsAsked) return;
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
