namespace Tyrmoria.Game;

/// <summary>The game servers that the player can change to, with separate progress on each of them.</summary>
public sealed class ChooseServerView : SettingsView
{
    [FromLayout] LayoutTemplate m_ItemTemplate = null!;
    [FromLayout] Widget m_Content = null!;

    bool m_IsInited;

    static IEnumerable<GameServerInfo> Servers => LocalGameState.ServerConfig?.m_GameServers.Values.Where(static server => !server.m_Hide) ?? [];

    public override bool IsUseful => Servers.Skip(1).Any();

    public override void Show()
    {
        base.Show();
        if (m_IsInited) return;
        m_IsInited = true;
        foreach (GameServerInfo server in Servers) m_ItemTemplate.Create<ChooseServerItem>(m_Content).SetupItem(server);
    }
}

public sealed class ChooseServerItem : BehaviourOn<Chip>
{
    GameServerInfo m_ServerInfo = null!;

    bool IsCurrentServer => m_ServerInfo == LocalGameState.CurrentGameServerInfo;

    public void SetupItem(GameServerInfo serverInfo)
    {
        m_ServerInfo = serverInfo;
        Home.Text = serverInfo.m_Name ?? serverInfo.m_Id;
        Home.Selected = IsCurrentServer;
    }

    void OnClick()
    {
        if (IsCurrentServer) return;
        UIManager.Instance?.GetDialog<ConfirmActionDialog>()?.Show(ConfirmActionDialog.RedirectMode.ChangeServer, () =>
        {
            LocalGameState.TargetServerId = m_ServerInfo.m_Id;
            UIManager.Instance.RestartGame();
        });
    }
}
