namespace Tyrmoria.Game;

/// <summary>One avatar of the list. A press selects it; the one in use glows.</summary>
public sealed partial class AccountAvatarItem : Behaviour
{
    [FromLayout] Widget m_Glow = null!;
    [FromLayout] PlayerAvatar m_Icon = null!;
    [FromLayout] RedPoint m_NotificationNewAvatar = null!;

    string? m_AvatarId;

    bool IsInUse => m_AvatarId == PlayerProfile.Instance.GetPlayerAvatarId();

    /// <param name="avatarId">null hides the item</param>
    public void InitItem(string? avatarId)
    {
        m_AvatarId = avatarId;
        Object.SetActive(!string.IsNullOrEmpty(avatarId));
        if (string.IsNullOrEmpty(avatarId)) return;
        UpdateGlow();
        m_Icon.Show(avatarId);
        m_NotificationNewAvatar.Object.SetActive(UINotificationsManager.Instance.IsNewAvatar(avatarId));
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnAvatarChange))]
    void UpdateGlow() => m_Glow.SetActive(IsInUse);

    void OnClickItem()
    {
        if (!IsInUse) PlayerProfile.Instance.ChooseAvatar(m_AvatarId!);
    }
}
