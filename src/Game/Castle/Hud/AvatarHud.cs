using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>The player in the corner: picture, name, level. It leads to the player's page.</summary>
sealed partial class AvatarHud : Behaviour
{
    [FromLayout] PlayerAvatar m_PlayerAvatar = null!;
    [FromLayout] Label m_PlayerNameText = null!;
    [FromLayout] Label m_DonaterTitleText = null!;
    [FromLayout] Label m_PlayerLevelText = null!;
    [FromLayout] CustomProgress m_Experience = null!;

    static PlayerProfile Player => PlayerProfile.Instance;

    protected override void Start()
    {
        UpdateViewAvatar();
        UpdateViewName();
        UpdateDonaterTitle();
        UpdateLevel();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnAvatarChange))]
    void UpdateViewAvatar() => m_PlayerAvatar.Show(Player.GetPlayerAvatarId());

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnNameChange))]
    void UpdateViewName() => m_PlayerNameText.Text = Player.PlayerName ?? "";

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnDonaterTitleUpdated))]
    void UpdateDonaterTitle()
    {
        m_DonaterTitleText.Text = Player.GetDonaterTitleName();
        m_DonaterTitleText.SetActive(m_DonaterTitleText.Text.Length > 0);
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnAccountLevelUp))]
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnAccountExpChanged))]
    void UpdateLevel()
    {
        m_PlayerLevelText.Text = Player.Level.ToString(CultureInfo.InvariantCulture);
        m_Experience.ShowExperience();
    }
}
