namespace Tyrmoria.Game;

/// <summary>The settings of the chat: which channels send no notifications, and the language of the common chat.</summary>
public sealed class ChatSettingsDialog : BaseDialog
{
    [FromLayout] Toggle m_CommonCheckmark = null!;
    [FromLayout] Toggle m_GuildCheckmark = null!;
    [FromLayout] LayoutTemplate m_LanguageTabTemplate = null!;
    [FromLayout] Box m_LanguageTabsScroll = null!;
    [FromLayout] Widget m_MessengerButton = null!;

    readonly List<ChatLanguageTab> m_LanguageTabs = [];

    protected override void OnShow()
    {
        base.OnShow();
        // Languages whose letters are missing in the fonts are left out: the player couldn't read their messages.
        if (m_LanguageTabs.Count == 0)
            foreach (GameLanguage language in Localization.Languages.Where(static language => Fonts.CanWrite(ChatLanguageTab.NameOf(language))))
                m_LanguageTabs.Add(m_LanguageTabTemplate.Create<ChatLanguageTab>(m_LanguageTabsScroll).SetupTab(language));
        (m_CommonCheckmark.On, m_GuildCheckmark.On) = (LocalGameState.BlockCommonChatNotifications, LocalGameState.BlockGuildChatNotifications);
        foreach (ChatLanguageTab tab in m_LanguageTabs) tab.Refresh();
        m_MessengerButton.SetActive(LocalGameState.ServerConfig?.m_HasMessenger != false);
    }

    void OnClickShowTelegramCode() => UIManager.Instance?.ShowDialog(typeof(TelegramCodeDialog));

    void OnToggleCommonChatNotifications()
    {
        LocalGameState.ToggleCommonChatNotifications();
        Listen(ChatHttpTabType.Common);
    }

    void OnToggleGuildChatNotifications()
    {
        LocalGameState.ToggleGuildChatNotifications();
        Listen(ChatHttpTabType.Guild);
    }

    static void Listen(ChatHttpTabType channel)
    {
        GameUpdater.m_NotifyChatReadStatusUpdated = true;
        ChatHttpManager.Instance.StartListeningChat(channel, skipConnectTimeout: false);
    }
}

public sealed class ChatLanguageTab : BehaviourOn<Chip>
{
    public GameLanguage Language { get; private set; }

    public ChatLanguageTab SetupTab(GameLanguage language)
    {
        Language = language;
        Home.Text = NameOf(language);
        return this;
    }

    internal static string NameOf(GameLanguage language) => Localization.Get($"language_{Localization.GetLocaleKey(language)}");

    public void Refresh() => Home.Selected = Language == LocalGameState.GetChatLanguage();

    void OnClickTab()
    {
        Refresh();
        if (Language == LocalGameState.GetChatLanguage()) return;
        LocalGameState.SetChatLanguage(Language, save: true);
        UIManager.Instance?.GetDialog<ChatHttpDialog>()?.SwitchChatLanguage();
    }
}
