namespace Tyrmoria.Client;

/// <summary>The events that run behind the Portal, and the next ones.</summary>
public sealed class EventsManager : GameManagerSingleton<EventsManager>, IGameManager
{
    /// <summary>Raised at the end of each update, whether or not the list has changed.</summary>
    public static event Action<IReadOnlyList<EventInfo>>? OnEventsUpdated;

    /// <summary>Active events first, sorted by their end; then the coming ones, sorted by their start.</summary>
    List<EventInfo> m_Events = [];
    bool m_IsUpdatingEvents;

    public void Reset() => (m_Events, m_IsUpdatingEvents) = ([], false);

    /// <summary>The list is empty, or another event has begun since it was loaded.</summary>
    public bool NeedUpdateEvents() => m_Events.Count == 0 || m_Events.Exists(static info => info.HasNextRunBegun());

    public IReadOnlyList<EventInfo> Events => m_Events;

    /// <summary>The active event that ends first; null when there is none.</summary>
    public EventInfo? GetActiveEvent() => m_Events.Find(static info => info.IsActive());

    /// <param name="fullUpdate">also asks how far the player is in the active event</param>
    public void UpdateEvents(bool fullUpdate)
    {
        if (PlayerProfile.Instance.Base?.IsBuildingRepaired(BaseBuildingType.portal) != true) return;
        // An update is already under way; its end is announced to everybody.
        if (m_IsUpdatingEvents) return;
        if (!NeedUpdateEvents())
        {
            Sort();
            OnEventsUpdated.RaiseSafely(m_Events);
            return;
        }
        m_IsUpdatingEvents = true;
        GameRequest.EventsGetCurrent(reply =>
        {
            List<EventInfo> events = [];
            reply.ReadEach("events", json =>
            {
                if (EventInfo.Create(json.GetEnum("type", GameEventType.Unknown, ignoreCase: true), json) is { } info) events.Add(info);
            });
            m_Events = events;
            Sort();
            if (fullUpdate && GetActiveEvent() is { } active) active.Load(FinishUpdatingEvents, FinishUpdatingEvents);
            else FinishUpdatingEvents();
        }, error =>
        {
            RequestsManager.Instance.LogError(error);
            FinishUpdatingEvents();
            return true;
        });
    }

    /// <summary>Called at each update, because an active event may be over by now.</summary>
    void Sort() =>
        m_Events = [.. m_Events.OrderBy(static info => !info.IsActive()).ThenBy(static info => info.IsActive() ? info.EndTime : info.NextEventStartTime)];

    void FinishUpdatingEvents()
    {
        m_IsUpdatingEvents = false;
        OnEventsUpdated.RaiseSafely(m_Events);
    }

    /// <summary>The player has done something that quests of the Buried Garden may count.</summary>
    public void UpdateFieldOfDreamsQuest(FODEventQuestType kind, int value)
    {
        if (m_Events.OfType<FieldOfDreamsEventInfo>().FirstOrDefault() is { } field && field.IsActive()) field.UpdateQuestState(kind, value);
    }
}
