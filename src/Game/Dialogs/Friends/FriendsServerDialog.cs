namespace Tyrmoria.Game;

/// <summary>
/// Several players on one server. The host creates invitations, sees who may come in, and shuts out
/// unwanted guests. Any player can accept an invitation here, or return to their own castle.
/// </summary>
public sealed class FriendsServerDialog : BaseDialog
{
    const double LookSeconds = 5;

    [FromLayout] Widget m_Invite = null!;
    [FromLayout] TextField m_Address = null!;
    [FromLayout] Button m_InviteButton = null!;
    [FromLayout] Widget m_Away = null!;
    [FromLayout] Label m_AwayText = null!;
    [FromLayout] TextField m_Invitation = null!;
    [FromLayout] Button m_BackButton = null!;
    [FromLayout] Button m_VisitButton = null!;
    [FromLayout] Widget m_Guests = null!;
    [FromLayout] Widget m_Empty = null!;
    [FromLayout] RecyclingList m_List = null!;

    double m_NextLook = double.MaxValue;

    /// <summary>False if the build connects all its players to one server: then players have no servers of their own to invite friends to.</summary>
    public static bool IsUseful => !Whereabouts.IsLedByBuild;

    protected override void OnShow()
    {
        base.OnShow();
        m_Invitation.Text = m_Address.Text = "";
        ShowPlace(Whereabouts.IsAway, Whereabouts.Others.Count > 0, Whereabouts.HasOwnCastle);
    }

    /// <param name="hasOthers">whether the player has a castle on the server of a friend, other than the present one</param>
    /// <param name="hasOwnCastle">whether the player had their own castle before being invited</param>
    internal void ShowPlace(bool isAway, bool hasOthers, bool hasOwnCastle = true)
    {
        m_AwayText.Text = Localization.Get(hasOwnCastle ? "friends_away_text" : "friends_away_newcomer_text");
        m_Invite.SetActive(!isAway);
        m_Away.SetActive(isAway);
        m_Guests.SetActive(!isAway);
        m_BackButton.SetActive(hasOthers);
        // While the player is away, the button that leads home is the green one.
        m_VisitButton.Style = isAway ? ButtonStyle.Plain : ButtonStyle.Go;
        m_InviteButton.Interactable = false;
        m_NextLook = double.MaxValue;
        if (isAway) return;
        m_Empty.SetActive(false);
        m_List.Show<FriendsServerRow, InvitedFriend>([], static (row, friend) => row.Show(friend));
        AskForFriends();
    }

    protected override void BeforeHide()
    {
        m_Address.Leave();
        m_Invitation.Leave();
    }

    void AskForFriends()
    {
        Waiting.Load();
        GuestList.Ask((friends, address) =>
        {
            Waiting.End();
            m_InviteButton.Interactable = true;
            // An address that the player has written stays.
            if (m_Address.Text.Length == 0) m_Address.Text = address;
            Show(friends);
        }, Refuse);
    }

    void Show(IReadOnlyList<InvitedFriend> friends)
    {
        m_NextLook = GameTime.RealtimeSinceStartup + LookSeconds;
        float position = m_List.ScrollPosition;
        m_Empty.SetActive(friends.Count == 0);
        m_List.Show<FriendsServerRow, InvitedFriend>(friends, static (row, friend) => row.Show(friend));
        m_List.ScrollPosition = position;
    }

    /// <summary>Updates the list every few seconds, because the host may be waiting for a friend who was just invited.</summary>
    protected override void Update()
    {
        if (IsLocked() || GameTime.RealtimeSinceStartup < m_NextLook) return;
        m_NextLook = double.MaxValue;
        GuestList.Ask((friends, _) => Show(friends), _ =>
        {
            m_NextLook = GameTime.RealtimeSinceStartup + LookSeconds;
            return true;
        });
    }

    void OnClickInvite()
    {
        Waiting.Hold();
        GuestList.Invite(m_Address.Text.Trim(), invitation =>
        {
            Waiting.End();
            AskForFriends();
            UIManager.Instance?.GetDialog<InvitationDialog>()?.Show(invitation);
        }, Refuse);
    }

    internal void ShutOut(InvitedFriend friend)
    {
        if (!friend.HasCome) Send(friend.Id);
        else Ask("friends_shut_out_title", Localization.Format("friends_shut_out_text", UIHelper.EscapeRichText(friend.Name ?? "")), friend.Id);

        void Ask(string title, string text, params string[] ids) => UIManager.Instance?.GetDialog<ActionConfirmDialog>()?.Show(
            Localization.Get(title), text, "", Localization.Get("friends_shut_out_btn"), () => Send(ids));

        void Send(params string[] ids)
        {
            Waiting.Hold();
            GuestList.ShutOut(ids, guests =>
            {
                Waiting.End();
                AskForFriends();
                if (guests.Length > 0) Ask("friends_for_all", Localization.Format("friends_shut_out_guests", guests.Length), guests);
            }, Refuse);
        }
    }

    bool Refuse(Error error) => Waiting.End(error.m_ServerErrorCode switch
    {
        ErrorCode.WrongAddress => "friends_wrong_address",
        ErrorCode.TooManyFriends => "friends_too_many",
        ErrorCode.DoorBlocked => "friends_door_blocked",
        _ => "own_server_silent",
    });

    /// <summary>If the field is empty, the invitation is read from the clipboard.</summary>
    void OnClickVisit()
    {
        string written = m_Invitation.Text.Trim();
        if (Invitation.Read(written.Length > 0 ? written : SystemText.Clipboard) is not { } invitation)
        {
            m_Invitation.IsWrong = written.Length > 0;
            Navigator.Tell("friends_no_invitation");
            return;
        }
        m_Invitation.IsWrong = false;
        Waiting.Visit(invitation);
    }

    void OnClickBack() => Whereabouts.GoToFriend();
    void OnClickHome() => Whereabouts.Go(null);
}

/// <summary>A player who may come in, or an open invitation.</summary>
public sealed class FriendsServerRow : ListCell
{
    [FromLayout] PlayerPortrait m_Avatar = null!;
    [FromLayout] Icon m_Letter = null!;
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Status = null!;
    [FromLayout] Button m_ShutOutButton = null!;

    InvitedFriend m_Friend = null!;

    public void Show(InvitedFriend friend)
    {
        m_Friend = friend;
        m_Avatar.Object.SetActive(friend.Name is not null);
        m_Letter.SetActive(friend.Name is null);
        if (friend.Name is not null) m_Avatar.Show(friend.Avatar, friend.Level);
        m_Name.Text = friend.Name ?? Localization.Get(friend.HasCome ? "friends_newcomer" : friend.IsForAll ? "friends_for_all" : "friends_invited");
        m_ShutOutButton.Text = Localization.Get(friend.HasCome ? "friends_shut_out_btn" : "friends_take_back_btn");
        m_Status.Tone = friend.IsHere ? "moss" : "soft";
        m_Status.Text = friend.IsHere ? Localization.Get("status_online") : Ago(ServerTime.UtcNow - friend.Time);
    }

    static string Ago(TimeSpan time) =>
        time.Days > 0 ? Localization.Format("last_login_timespan", time.Days)
        : time.Hours > 0 ? Localization.Format("last_login_hours", time.Hours)
        : Localization.Format("last_login_minutes", Math.Max(0, time.Minutes));

    void OnClickShutOut() => Object.GetInParents<FriendsServerDialog>()?.ShutOut(m_Friend);
}

/// <summary>Shows a new invitation, which a friend has to enter, and copies it to the clipboard.</summary>
public sealed class InvitationDialog : BaseDialog
{
    [FromLayout] TextField m_Line = null!;

    string m_Invitation = "";

    public void Show(string invitation)
    {
        m_Invitation = m_Line.Text = invitation;
        Show();
        PlatformPlugins.SetTextToClipboard(invitation);
        // The invitation is meant for a friend, so the host must not be asked whether to accept it.
        if (Invitation.Read(invitation) is { } line) OpenInvitation.Decide(line);
    }

    protected override void BeforeHide()
    {
        m_Line.Leave();
        m_Line.Text = m_Invitation = "";
    }

    void OnClickCopy()
    {
        PlatformPlugins.SetTextToClipboard(m_Invitation);
        Navigator.Tell("account_copied");
    }
}
