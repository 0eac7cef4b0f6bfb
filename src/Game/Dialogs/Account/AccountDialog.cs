namespace Tyrmoria.Game;

/// <summary>The player's own page. The picture, the name and the settings are changed from here.</summary>
[ScreenName("Account")]
public sealed partial class AccountDialog : BaseDialog
{
    const int NameLimit = 28;

    [FromLayout] Label m_PlayerName = null!;
    [FromLayout] Widget m_TitleRow = null!;
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_Level = null!;
    [FromLayout] Label m_Id = null!;
    [FromLayout] Label m_Guild = null!;
    [FromLayout] Label m_PvpRank = null!;
    [FromLayout] Label m_HeroesHired = null!;
    [FromLayout] CustomProgress m_LevelProgress = null!;
    [FromLayout] PlayerAvatar m_AvatarIcon = null!;
    [FromLayout] RedPoint m_NewAvatarsNotification = null!;

    static PlayerProfile Player => PlayerProfile.Instance;

    protected override void OnShow()
    {
        base.OnShow();
        UpdateView();
    }

    void UpdateView()
    {
        OnPlayerNameChanged();
        ShowTitle();
        m_Level.Text = Localization.Format("player_level", Player.Level);
        m_LevelProgress.ShowExperience();
        m_Id.Text = Localization.Format("player_id", Player.PlayerId);
        UIHelper.LongTextOutput(m_Guild, Localization.Format("player_guild", Player.IsInGuild() ? Player.GuildName : Localization.Get("guild_none_text")));
        m_PvpRank.Text = Player.IsQualified() ? Localization.Format("player_pvp_rank", Player.PvpRank) : Localization.Get("player_qualified");
        m_HeroesHired.Text = Localization.Format("player_heroes_hired", Player.PlayerHeroes.Count);
        UpdatePlayerAvatar();
        UpdateNewAvatarsNotification();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnNameChange))]
    void OnPlayerNameChanged() => UIHelper.LongTextOutput(m_PlayerName, Player.PlayerName ?? "", NameLimit);

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnDonaterTitleUpdated))]
    void ShowTitle()
    {
        m_Title.Text = Player.GetDonaterTitleName() is { Length: > 0 } title ? title : Localization.Get("account_no_title");
        m_TitleRow.SetActive(Player.HasTitles);
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnAvatarChange))]
    void UpdatePlayerAvatar() => m_AvatarIcon.Show(Player.GetPlayerAvatarId());

    [Listens(typeof(UINotificationsAvatars), nameof(UINotificationsAvatars.OnAvatarNotificationUpdated))]
    void UpdateNewAvatarsNotification() => m_NewAvatarsNotification.Object.SetActive(UINotificationsManager.Instance.HasNewAvatarsNotification());

    void OnClickSelectAvatar()
    {
        UIManager.Instance?.ShowDialog(typeof(AccountSelectAvatarDialog));
        m_NewAvatarsNotification.Hide();
    }

    void OnClickNextTitle() => Player.WearNextTitle();
    void OnClickChangeName() => UIManager.Instance?.ShowDialog(typeof(PlayerNameInputDialog));
    void OnClickSettings() => UIManager.Instance?.ShowDialog(typeof(GameSettingsDialog));

    void OnClickCopyId()
    {
        PlatformPlugins.SetTextToClipboard(Player.PlayerId ?? "");
        Navigator.Tell("account_copied");
    }
}
