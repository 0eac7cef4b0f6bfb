namespace Tyrmoria.Game;

/// <summary>Lets a player who has a castle on the servers of several friends choose the one to return to.</summary>
public sealed class FriendsCastlesDialog : BaseDialog
{
    [FromLayout] RecyclingList m_List = null!;

    protected override void OnShow()
    {
        base.OnShow();
        Fill(Whereabouts.Others);
    }

    internal void Show(IReadOnlyList<JoinedServer> servers)
    {
        Show();
        Fill(servers);
    }

    void Fill(IReadOnlyList<JoinedServer> servers) => m_List.Show<FriendsCastleRow, JoinedServer>(servers, static (row, server) => row.Show(server));
}

/// <summary>One of these servers. Its address is shown too, because two friends may have the same name, and a server without a host has none.</summary>
public sealed class FriendsCastleRow : ListCell
{
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Address = null!;

    JoinedServer m_Server = null!;

    public void Show(JoinedServer server)
    {
        m_Server = server;
        m_Name.Text = server.Host ?? Localization.Get("server_of_friend");
        m_Address.Text = new Uri(server.Address).Authority;
    }

    void OnClickVisit() => Whereabouts.Go(m_Server);
}
