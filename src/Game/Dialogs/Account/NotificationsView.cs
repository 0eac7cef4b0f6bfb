namespace Tyrmoria.Game;

/// <summary>What the player wants to be reminded of while in another window.</summary>
public sealed class NotificationsView : SettingsView
{
    [FromLayout] LayoutTemplate m_NotificationItemTemplate = null!;
    [FromLayout] Widget m_ScrollArea = null!;

    protected override void Start()
    {
        foreach (LocalNotificationTypes type in LocalNotificationsManager.Types)
            m_NotificationItemTemplate.Create<NotificationScrollItem>(m_ScrollArea).Init(type);
    }
}

public sealed class NotificationScrollItem : BehaviourOn<Widget>
{
    [FromLayout] Label m_Text = null!;
    [FromLayout] Toggle m_Checkmark = null!;

    LocalNotificationTypes m_Type;

    public void Init(LocalNotificationTypes type)
    {
        m_Type = type;
        m_Text.Text = Localization.Get(LocalNotificationsManager.TitleOf(type));
        m_Checkmark.On = LocalNotificationsManager.IsEnabled(type);
    }

    void OnClick() => LocalNotificationsManager.ToggleNotification(m_Type, m_Checkmark.On);
}
