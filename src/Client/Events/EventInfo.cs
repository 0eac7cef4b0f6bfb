namespace Tyrmoria.Client;

/// <summary>An event of the Portal: when it runs, and what the player has done in it.</summary>
public abstract class EventInfo(string referenceId)
{
    /// <summary>The error codes of an action whose event is over or isn't running.</summary>
    static readonly int[] s_Unavailable = [ErrorCode.EventNotOn, ErrorCode.EventUnknown];

    /// <summary>Raised when one of the event's times has changed.</summary>
    public static event Action<EventInfo>? OnDateTimeChanged;

    /// <summary>The id of the event's record in the balance.</summary>
    public readonly string m_ReferenceId = referenceId;

    /// <summary>The start of the current run, or of the last one; the next run is in <see cref="NextEventStartTime"/>.</summary>
    public DateTime m_StartTime { get; private set; }
    public DateTime EndTime { get; private set; }

    /// <summary><see cref="DateTime.MaxValue"/> when there is no other run.</summary>
    public DateTime NextEventStartTime { get; private set; }

    public abstract GameEventType Type { get; }
    public abstract GameHelperMechanic HelperMechanic { get; }

    /// <summary>The event's picture.</summary>
    public abstract string? GetEventSpritePath();
    public abstract string GetName();

    /// <summary>Something waits for the player behind the Portal.</summary>
    public abstract bool NeedShowBuildingNotification();

    /// <summary>The server hasn't told yet what the player has done in this event.</summary>
    protected abstract bool NeedUpdateStateInternal();
    protected abstract void UpdateState(JsonObject json);

    /// <returns>null for an event that this balance doesn't know</returns>
    public static EventInfo? Create(GameEventType type, JsonObject json)
    {
        string? id = json.Get<string>("refId");
        EventInfo? info = type switch
        {
            GameEventType.Alchemy when AlchemyEventsDataStorage.Instance.GetById(id) is { } data => new AlchemyEventInfo(data),
            GameEventType.FieldOfDreams when FieldOfDreamsEventDataStorage.Instance.GetById(id) is { } data => new FieldOfDreamsEventInfo(data),
            _ => null,
        };
        info?.SetTime(json);
        return info;
    }

    public void UpdateInfo(JsonObject json)
    {
        SetTime(json);
        UpdateState(json);
    }

    void SetTime(JsonObject json)
    {
        (DateTime, DateTime, DateTime) before = (m_StartTime, EndTime, NextEventStartTime);
        (m_StartTime, EndTime) = (json.GetTime("currentStart"), json.GetTime("currentEnd"));
        NextEventStartTime = string.IsNullOrEmpty(json.Get<string>("nextStart")) ? DateTime.MaxValue : json.GetTime("nextStart");
        if (before != (m_StartTime, EndTime, NextEventStartTime)) OnDateTimeChanged.RaiseSafely(this);
    }

    public bool IsActive() => m_StartTime <= ServerTime.UtcNow && ServerTime.UtcNow < EndTime;

    /// <summary>The event is over and won't come again.</summary>
    public bool IsEventEnded() => !IsActive() && NextEventStartTime == DateTime.MaxValue;

    public bool HasNextRunBegun() => NextEventStartTime <= ServerTime.UtcNow;

    public bool NeedUpdateState() => !IsEventEnded() && (HasNextRunBegun() || IsActive() && NeedUpdateStateInternal());

    /// <summary>Loads what the player has done in the event. A failure is only reported to the server, not shown to the player.</summary>
    public void Load(Action loaded, Action failed) => GameRequest.EventsGetInfo(m_ReferenceId, Type, reply =>
    {
        try { UpdateInfo(reply.Needed("event")); }
        catch (JsonReadException exception)
        {
            Log.Error($"The event {m_ReferenceId} can't be read", exception);
            failed();
            return;
        }
        loaded();
    }, error =>
    {
        RequestsManager.Instance.LogError(error);
        failed();
        return true;
    });

    /// <param name="gone">called when the event is over; nothing was changed then</param>
    protected void Perform(string kind, OnReply done, Action gone, params (string Name, JsonNode? Value)[] args) =>
        GameRequest.EventsPerformAct(m_ReferenceId, Type, kind, args, done, error =>
        {
            if (!s_Unavailable.Contains(error.m_ServerErrorCode)) return false;
            gone();
            return true;
        });
}
