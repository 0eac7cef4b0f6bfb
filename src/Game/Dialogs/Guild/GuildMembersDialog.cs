namespace Tyrmoria.Game;

/// <summary>The members of a guild. In the player's own guild, its leader and officers can exclude members here, and the leader appoints officers.</summary>
public sealed class GuildMembersDialog : GuildDialog
{
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] Widget m_Nobody = null!;
    [FromLayout] RecyclingList m_Scroll = null!;

    string m_GuildId = "";
    GuildMembersView m_ViewMode;
    List<GuildMemberInfo> m_MembersList = [];

    TabViews Tabs => field ??= new(m_Tabs, SelectTab);

    public void Show(string guildId)
    {
        Show();
        m_GuildId = guildId;
        m_MembersList = [];
        foreach (GuildMembersView mode in (GuildMembersView[])[GuildMembersView.Manage, GuildMembersView.Officers]) TabOf(mode).SetActive(false);
        SelectTab((int)GuildMembersView.Online);
        m_Nobody.SetActive(false);
        RefreshView(m_Scroll);
    }

    /// <summary>Updates how long members have been offline.</summary>
    protected internal override void Renew()
    {
        if (m_MembersList.Count > 0) m_Scroll.StayFor(() => SelectTab((int)m_ViewMode));
    }

    SceneObject TabOf(GuildMembersView mode) => m_Tabs[(int)mode].Object;

    /// <param name="empty">the list, as long as it has no members of this guild; it is hidden until the reply arrives</param>
    void RefreshView(Widget? empty = null)
    {
        Waiting.Hold(empty);
        ArenaSeason.Know(() => Ask(Waiting.End));
    }

    protected internal override void AskAgain() => Ask(static () => { });

    void Ask(Action answered) => GameRequest.GuildGetMembers(m_GuildId, reply =>
    {
        answered();
        if (GuildManager.HearExclusion(reply, Hide)) return;
        m_MembersList = GuildManager.ReadMembers(reply);
        ShowTabs(RoleOfPlayer());
        m_Scroll.StayFor(() => SelectTab((int)m_ViewMode));
    }, Refusals((ErrorCode.NoSuchGuild, "guild_closed", Hide)));

    /// <summary>The player's role in this guild; None in any other guild. The list is more recent than the profile, which is updated from it.</summary>
    GuildRole RoleOfPlayer()
    {
        if (m_GuildId != Player.GuildId || m_MembersList.Count == 0) return GuildRole.None;
        if (m_MembersList.Find(static member => member.m_Id == Player.ProfileId) is { } self) Player.SetGuildRole(self.GuildRole);
        return Player.GuildRole;
    }

    void ShowTabs(GuildRole role)
    {
        TabOf(GuildMembersView.Manage).SetActive(role.MayManage);
        TabOf(GuildMembersView.Officers).SetActive(role == GuildRole.Owner);
        if (!TabOf(m_ViewMode).ActiveSelf) m_ViewMode = GuildMembersView.Online;
    }

    internal void SelectTab(int tabIndex)
    {
        m_ViewMode = (GuildMembersView)tabIndex;
        Tabs.Select(tabIndex);
        List<GuildMemberInfo> members = m_ViewMode.Sort(m_MembersList);
        m_Nobody.SetActive(members.Count == 0);
        m_Scroll.Show<MembersListScrollItem, GuildMemberInfo>(members, (row, member) => row.SetInfo(member, m_ViewMode));
    }

    internal void Exclude(GuildMemberInfo member) => UIManager.Instance?.GetDialog<ActionConfirmDialog>()?.Show(Localization.Get("exclude_member_title"),
        Localization.Format("guild_member_exclude_string", UIHelper.EscapeRichText(member.m_Name)), "", Localization.Get("btn_remove"),
        () => Decide(GameRequest.GuildMemberExclude, member, null, ErrorCode.MayNotExclude, ErrorCode.NobodyToExclude, ErrorCode.ExcludeHigher));

    internal void PlaceOfficer(GuildMemberInfo member) =>
        Decide(GameRequest.GuildAssignOfficer, member, "guild_officer_recruited", ErrorCode.MayNotAppoint, ErrorCode.NoSuchMember, ErrorCode.AlreadyOfficer);

    internal void DismissOfficer(GuildMemberInfo member) =>
        Decide(GameRequest.GuildDismissOfficer, member, "guild_officer_dismissed", ErrorCode.MayNotAppoint, ErrorCode.NoMemberToDismiss, ErrorCode.NoOfficer);

    /// <param name="refusals">error codes which mean that the list was outdated; it is loaded again</param>
    void Decide(Action<string, NetworkRequest.CallbackResponseJson, NetworkRequest.ErrorHandler> send,
        GuildMemberInfo member, string? notice, params int[] refusals)
    {
        if (string.IsNullOrEmpty(member.m_Id)) return;
        Waiting.Hold();
        send(member.m_Id, _ =>
        {
            if (notice is not null) Navigator.Tell(notice);
            LookAgain();
        }, error =>
        {
            if (!refusals.Contains(error.m_ServerErrorCode)) return false;
            LookAgain();
            return true;
        });
    }

    void LookAgain()
    {
        Waiting.End();
        RefreshView();
        UIManager.Instance?.GetDialog<GuildViewDialog>()?.Reload();
    }
}
