namespace Tyrmoria.Client;

/// <summary>What is on behind the Portal, and what comes next.</summary>
public sealed class EventsManager : GameManagerSingleton<EventsManager>, IGameManager
{
    /// <summary>The list was asked for and is known now, whether it has changed or not.</summary>
    public static event Action<IReadOnlyList<EventInfo>>? OnEventsUpdated;

    /// <summary>Active ones first, the one that ends first before all; then what comes next.</summary>
    List<EventInfo> m_Events = [];
    bool m_IsUpdatingEvents;

    public void Reset() => (m_Events, m_IsUpdatingEvents) = ([], false);

    /// <summary>Nothing is known yet, or something has begun since.</summary>
    public bool NeedUpdateEvents() => m_Events.Count == 0 || m_Events.Exists(static info => info.HasNextRunBegun());

    public IReadOnlyList<EventInfo> Events => m_Events;

    /// <summary>The one whose end comes first; none while the Portal is quiet.</summary>
    public EventInfo? GetActiveEvent() => m_Events.Find(static info => info.IsActive());

    /// <param name="fullUpdate">also asks how far the player is in the active event</param>
    public void UpdateEvents(bool fullUpdate)
    {
        if (PlayerProfile.Instance.Base?.IsBuildingRepaired(BaseBuildingType.portal) != true) return;
        // Whoever asks meanwhile hears of the end of the call that is under way.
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

    /// <summary>Again whenever somebody asks: what was on may be over by now.</summary>
    void Sort() =>
        m_Events = [.. m_Events.OrderBy(static info => !info.IsActive()).ThenBy(static info => info.IsActive() ? info.EndTime : info.NextEventStartTime)];

    void FinishUpdatingEvents()
    {
        m_IsUpdatingEvents = false;
        OnEventsUpdated.RaiseSafely(m_Events);
    }

    /// <summary>Something that quests of the buried garden count was done.</summary>
    public void UpdateFieldOfDreamsQuest(FODEventQuestType kind, int value)
    {
        if (m_Events.OfType<FieldOfDreamsEventInfo>().FirstOrDefault() is { } field && field.IsActive()) field.UpdateQuestState(kind, value);
    }
}
