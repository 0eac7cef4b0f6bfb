namespace Tyrmoria.Game;

/// <summary>
/// The chat: the messages, the newest at the bottom, and a field to write in. New messages don't scroll the list while the player reads older ones.
/// </summary>
[ScreenName("ChatHttp")]
public sealed partial class ChatHttpDialog : BaseDialog
{
    /// <summary>Within this distance from the end the player is reading the newest message, so the list follows new ones.</summary>
    const float NearEnd = 60;

    [FromLayout] DialogTextTab[] m_Tabs = null!;
    [FromLayout] RedPoint[] m_RedPoints = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] Widget m_Empty = null!;
    [FromLayout] Widget m_NeighboursHint = null!;
    [FromLayout] TextField m_InputField = null!;

    ChatHttpTabType m_ActiveTabType = ChatHttpTabType.None;

    TabViews Tabs => field ??= new(m_Tabs, OnClickTab);

    static ChatHttpManager Chat => ChatHttpManager.Instance;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_InputField.Limit = Constants.ChatMessageCharactersLimit;
        m_InputField.Submitted.Add(OnClickSend);
        m_InputField.Text = Chat.Draft;
        m_InputField.Changed.Add(() => Chat.Draft = m_InputField.Text);
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_ActiveTabType = ChatHttpTabType.None;
        OnClickTab((int)ChatHttpTabType.Common);
        ArenaSeason.Know(() => m_Scroller.RefreshCells());
    }

    protected override void OnHide()
    {
        base.OnHide();
        Chat.MarkMessagesAsRead(m_ActiveTabType);
        Chat.StopListeningChatsInBackground(waitForNewMessages: true);
        m_ActiveTabType = ChatHttpTabType.None;
    }

    void OnClickTab(int index)
    {
        ChatHttpTabType tab = (ChatHttpTabType)index;
        if (tab == m_ActiveTabType) return;
        if (tab == ChatHttpTabType.Guild && !PlayerProfile.Instance.IsInGuild())
        {
            Helper.NotifyGuildRequire();
            return;
        }
        Chat.MarkMessagesAsRead(m_ActiveTabType);
        m_ActiveTabType = tab;
        Tabs.Select(index);
        ReloadScroller(keepPosition: false);
        Chat.StartListeningChat(tab, skipConnectTimeout: false);
        Chat.MarkMessagesAsRead(tab);
        UpdateRedPoints();
        // The field gets the focus at once. Otherwise the beginning of what the player types would be lost.
        if (!KeyFocus.IsUsed) m_InputField.Focus();
    }

    /// <summary>On a new day, messages of the day before are shown with their date.</summary>
    protected internal override void Renew() => ReloadScroller(keepPosition: true);

    void ReloadScroller(bool keepPosition)
    {
        IReadOnlyList<ChatHttpMessageInfo> messages = Chat.GetMessages(m_ActiveTabType) ?? [];
        float position = m_Scroller.ScrollPosition;
        bool stays = keepPosition && position < m_Scroller.Farthest - NearEnd;
        m_Empty.SetActive(messages.Count == 0);
        m_NeighboursHint.SetActive(messages.Any(static message => message.IsNeighbour));
        m_Scroller.Show<ChatMessageView, ChatHttpMessageInfo>(messages, static (row, message) => row.SetData(message), share: 1);
        if (stays) m_Scroller.ScrollPosition = position;
    }

    void OnClickSend()
    {
        Chat.PostMessage(m_ActiveTabType, m_InputField.Text);
        m_InputField.Text = Chat.Draft = "";
        // Scrolls to the end, so that the player sees the new message and the replies.
        m_Scroller.ScrollPosition = m_Scroller.Farthest;
        // The field keeps the focus, so that the player can write the next message.
        m_InputField.Focus();
    }

    [Listens(typeof(ChatHttpManager), nameof(ChatHttpManager.OnTakenBack))]
    void ShowDraft() => m_InputField.Text = Chat.Draft;

    void ShowSettings() => UIManager.Instance?.GetDialog<ChatSettingsDialog>()?.Show();

    /// <summary>Another language is another channel, so the messages of the old one are removed.</summary>
    public void SwitchChatLanguage()
    {
        Chat.StopListeningChat(ChatHttpTabType.Common, clearMessages: true);
        Chat.StartListeningChat(ChatHttpTabType.Common, skipConnectTimeout: true);
        if (m_ActiveTabType != ChatHttpTabType.Guild) ReloadScroller(keepPosition: false);
        UIManager.Instance?.GetDialog<ChatSettingsDialog>()?.Hide();
    }

    [Listens(typeof(GameUpdater), nameof(GameUpdater.OnChatMessagesUpdated))]
    void OnMessagesUpdated((bool Common, bool Guild) updated)
    {
        if (m_ActiveTabType == ChatHttpTabType.Common && updated.Common || m_ActiveTabType == ChatHttpTabType.Guild && updated.Guild)
        {
            ReloadScroller(keepPosition: true);
            Chat.MarkMessagesAsRead(m_ActiveTabType);
        }
        else UpdateRedPoints();
    }

    [Listens(typeof(GameUpdater), nameof(GameUpdater.OnChatReadStatusUpdated))]
    void UpdateRedPoints()
    {
        for (int i = 0; i < m_RedPoints.Length; i++)
            if (i != (int)m_ActiveTabType && Chat.HasUnreadMessages((ChatHttpTabType)i)) m_RedPoints[i].Show();
            else m_RedPoints[i].Hide();
    }

    /// <summary>A player who leaves the guild is switched to the common chat.</summary>
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGuildInfoChanged))]
    void OnGuildChanged()
    {
        if (m_ActiveTabType == ChatHttpTabType.Guild && !PlayerProfile.Instance.IsInGuild()) OnClickTab((int)ChatHttpTabType.Common);
    }
}
