namespace Tyrmoria.Client;

/// <summary>New things of one kind that the player has not looked at yet. The server stores them; it is told of each frame's changes at once.</summary>
public abstract class UINotifications(UINotificationType type)
{
    protected readonly HashSet<string> m_NewNotifications = [];
    readonly HashSet<string> m_NotificationsToAdd = [], m_NotificationsToDelete = [];

    public UINotificationType GetNotificationType() => type;

    /// <summary>Whether the player still has the thing.</summary>
    protected abstract bool IsValidNotification(string id);
    protected abstract void NotifyCollectionChanged();

    /// <param name="ids">What the server has stored. Ids of things that the player no longer has are deleted there.</param>
    public void Init(IEnumerable<string> ids)
    {
        foreach (string id in ids) (IsValidNotification(id) ? m_NewNotifications : m_NotificationsToDelete).Add(id);
    }

    public void AddNewNotification(string id)
    {
        if (!m_NewNotifications.Add(id)) return;
        if (!m_NotificationsToDelete.Remove(id)) m_NotificationsToAdd.Add(id);
        NotifyCollectionChanged();
    }

    public virtual void RemoveNotification(string id)
    {
        if (!m_NewNotifications.Remove(id)) return;
        if (!m_NotificationsToAdd.Remove(id)) m_NotificationsToDelete.Add(id);
        NotifyCollectionChanged();
    }

    public void ClearNotifications()
    {
        if (m_NewNotifications.Count == 0) return;
        GameRequest.NotificationsDelete(m_NewNotifications);
        m_NewNotifications.Clear();
        m_NotificationsToAdd.Clear();
        NotifyCollectionChanged();
    }

    public virtual bool HasNotification(string id) => m_NewNotifications.Contains(id);
    public bool HasAnyNotifications() => m_NewNotifications.Count > 0;

    public void Update()
    {
        if (m_NotificationsToAdd.Count > 0) GameRequest.NotificationsCreate(m_NotificationsToAdd, type);
        if (m_NotificationsToDelete.Count > 0) GameRequest.NotificationsDelete(m_NotificationsToDelete);
        m_NotificationsToAdd.Clear();
        m_NotificationsToDelete.Clear();
    }

    public virtual void Reset()
    {
        m_NewNotifications.Clear();
        m_NotificationsToAdd.Clear();
        m_NotificationsToDelete.Clear();
    }
}
