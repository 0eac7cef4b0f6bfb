namespace Tyrmoria.Game;

/// <summary>One message. Names and texts of other players are shown literally: markup in them has no effect.</summary>
public sealed class ChatMessageView : ListCell
{

    [FromLayout] Widget m_Author = null!;
    [FromLayout] PvpAvatarItem m_Avatar = null!;
    [FromLayout] Widget m_Player = null!;
    [FromLayout] PvpAvatarItem m_OwnAvatar = null!;
    [FromLayout] Bubble m_Bubble = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_MessageText = null!;
    [FromLayout] Label m_DateTimeText = null!;

    ChatHttpMessageInfo m_Message = null!;

    public void SetData(ChatHttpMessageInfo message)
    {
        m_Message = message;
        m_Author.SetActive(!message.m_IsPlayer);
        m_Player.SetActive(message.m_IsPlayer);
        m_Bubble.Own = message.m_IsPlayer;
        m_NameText.Text = message.m_FromTelegram ? $"[TG] {message.m_PlayerName}" : message.m_PlayerName;
        m_MessageText.Text = message.m_Message;
        DateTime time = message.m_Time.ToLocalTime();
        m_DateTimeText.Text = time.ToString(time.Date == ServerTime.UtcNow.ToLocalTime().Date ? "t" : "g", Localization.Habits);
        RefreshCellView();
    }

    /// <summary>Also called when the leagues have been loaded, because the borders of the avatars depend on them.</summary>
    public override void RefreshCellView()
    {
        // The player's own messages show the present level, even if it was lower when they were written.
        if (m_Message.m_IsPlayer) m_OwnAvatar.Show(m_Message.m_PlayerAvatarId, PlayerProfile.Instance.Level, m_Message.m_PlayerPvpRating);
        else m_Avatar.Show(m_Message.m_PlayerAvatarId, m_Message.m_PlayerLevel, m_Message.m_PlayerPvpRating);
    }

    void OnClickItem()
    {
        if (m_Message.m_FromTelegram) Navigator.Tell("message_from_telegram_hint");
        else if (m_Message.m_PlayerId is { Length: > 0 } id) UIManager.Instance?.GetDialog<ProfileCardDialog>()?.Show(id);
    }
}
