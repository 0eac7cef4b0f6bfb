namespace Tyrmoria.Client;

/// <summary>
/// New items. The server forgets an item as soon as it was shown in a list, but here it keeps its mark until the player touches it or leaves the page.
/// </summary>
public sealed class UINotificationsEquipment() : UINotifications(UINotificationType.NewEquipment)
{
    public static event Action? OnEquipmentNotificationUpdated;

    readonly HashSet<string> m_ShownNotifications = [];

    public void MarkAsShownEquipment(string id)
    {
        if (!m_NewNotifications.Contains(id)) return;
        m_ShownNotifications.Add(id);
        base.RemoveNotification(id);
    }

    public void ClearShownNotifications() => m_ShownNotifications.Clear();

    public override bool HasNotification(string id) => m_ShownNotifications.Contains(id) || base.HasNotification(id);

    public override void RemoveNotification(string id)
    {
        if (m_ShownNotifications.Remove(id) && !m_NewNotifications.Contains(id)) NotifyCollectionChanged();
        else base.RemoveNotification(id);
    }

    public override void Reset()
    {
        base.Reset();
        m_ShownNotifications.Clear();
    }

    protected override bool IsValidNotification(string id) => PlayerProfile.Instance.Inventory.GetEquipmentItem(id) is not null;
    protected override void NotifyCollectionChanged() => OnEquipmentNotificationUpdated.RaiseSafely();
}
