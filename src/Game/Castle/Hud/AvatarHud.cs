using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>The player in the corner: picture, name, level. It leads to his page.</summary>
sealed class AvatarHud : Behaviour
{
    [FromLayout] PlayerAvatar m_PlayerAvatar = null!;
    [FromLayout] Label m_PlayerNameText = null!;
    [FromLayout] Label m_PlayerLevelText = null!;
    [FromLayout] CustomProgress m_Experience = null!;

    static PlayerProfile Player => PlayerProfile.Instance;

    protected override void OnEnabled()
    {
        PlayerProfile.OnNameChange += UpdateViewName;
        PlayerProfile.OnAvatarChange += UpdateViewAvatar;
        PlayerProfile.OnAccountLevelUp += UpdateLevel;
        PlayerProfile.OnAccountExpChanged += OnExperience;
    }

    protected override void OnDisabled()
    {
        PlayerProfile.OnNameChange -= UpdateViewName;
        PlayerProfile.OnAvatarChange -= UpdateViewAvatar;
        PlayerProfile.OnAccountLevelUp -= UpdateLevel;
        PlayerProfile.OnAccountExpChanged -= OnExperience;
    }

    protected override void Start()
    {
        UpdateViewAvatar();
        UpdateViewName();
        UpdateLevel();
    }

    void UpdateViewAvatar() => m_PlayerAvatar.Show(Player.GetPlayerAvatarId());
    void UpdateViewName() => m_PlayerNameText.Text = Player.PlayerName ?? "";
    void OnExperience(int _) => UpdateLevel();

    void UpdateLevel()
    {
        m_PlayerLevelText.Text = Player.Level.ToString(CultureInfo.InvariantCulture);
        m_Experience.ShowExperience();
    }
}
