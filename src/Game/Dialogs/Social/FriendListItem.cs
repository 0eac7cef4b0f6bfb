/*
 * Fills a row for one friend and handles two answers that may come late: the picture and the
 * profile. The row can be given another friend meanwhile, so both answers are checked against the
 * friend shown now before they change its state. Both clicks go through WithPvpOpponentInfo, which
 * uses the cached profile or requests it.
 */
namespace Tyrmoria.Game;

/// <summary>A friend who plays too: the pictures in the social network and in the game, and a friendly fight against the friend's army.</summary>
public sealed class FriendListItem : ListCell
{
    [FromLayout] Label m_Position = null!;
    [FromLayout] Picture m_FbAvatar = null!;
    [FromLayout] PlayerPortrait m_PlayerAvatar = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_GuildName = null!;
    [FromLayout] Label m_OnlineStatusText = null!;

    FbFriendInfo m_FriendInfo = null!;
    PvpOpponentInfo? m_PvpInfo;

    /// <summary>
    /// The event belongs to the FriendPictures class and not to a row, so without the matching
    /// removal it would go on calling destroyed rows.
    /// </summary>
    protected override void OnCreated() => FriendPictures.OnPictureLoaded += OnPictureLoaded;
    protected override void OnDestroyed() => FriendPictures.OnPictureLoaded -= OnPictureLoaded;

    public void UpdateView(FbFriendInfo info, int position)
    {
        m_Position.Text = UIHelper.FormatLongNumber(position);
        (m_FriendInfo, m_PvpInfo) = (info, null);
        m_NameText.Text = info.m_PlayerName;
        m_GuildName.Text = info.m_GuildName.Length > 0 ? info.m_GuildName : "-";
        m_PlayerAvatar.Show(info.m_PlayerAvatarId, info.m_PlayerLevel);
        m_OnlineStatusText.ShowLastSeen(info.m_LastOnline);
        m_OnlineStatusText.SetActive(FacebookManager.Instance.AreFriendsFresh);
        // Hides the picture of the friend shown before. This must precede LoadPicture, or a
        // picture reported at once would be hidden again.
        m_FbAvatar.SetActive(false);
        FacebookManager.Instance.Pictures.LoadPicture(info.m_FbId);
    }

    void OnPictureLoaded((string Id, byte[] Picture) loaded)
    {
        // A row hears of pictures for other friends too, and may hear of one before it has a
        // friend.
        if (m_FriendInfo?.m_FbId != loaded.Id) return;
        bool isSeen = m_FbAvatar.Show(loaded.Picture);
        m_FbAvatar.SetActive(isSeen);
        if (!isSeen) FriendPictures.Drop(loaded.Id);
    }

    /// <summary>Loads the friend's profile once, and caches it while the row shows the same friend.</summary>
    void WithPvpOpponentInfo(Action<PvpOpponentInfo> known)
    {
        if (m_PvpInfo is { } info)
        {
            known(info);
            return;
        }
        // If the row has moved on to another friend by the time of the reply, the profile still
        // goes to the caller but is not cached.
        FbFriendInfo asked = m_FriendInfo;
        DialogWait wait = Object.GetInParents<SocialDialog>()!.Waiting;
        wait.Hold();
        ArenaSeason.Know(() => GameRequest.RequestPlayerInfo(asked.m_PlatformId, reply =>
        {
            wait.End();
            PvpOpponentInfo told = new(reply);
            if (asked == m_FriendInfo) m_PvpInfo = told;
            known(told);
        }, error => ProfileCardDialog.WhyUnknown(error) is { } notice && wait.End(notice)));
    }

    void OnClickAvatar() => WithPvpOpponentInfo(static friend => UIManager.Instance?.GetDialog<ProfileCardDialog>()?.Show(friend));
    void OnClickFreePvp() =>
        WithPvpOpponentInfo(static friend => UIManager.Instance?.GetDialog<PvpOpponentInfoDialog>()?.Show(friend, isFriendPvp: true, battleId: null));
}
