namespace Tyrmoria.Client;

/// <summary>An event of the Portal: when it runs, and what the player has done in it.</summary>
public abstract class EventInfo(string referenceId)
{
    /// <summary>What the server answers to an act when its event is over, or not on at all.</summary>
    static readonly int[] s_Unavailable = [ErrorCode.EventNotOn, ErrorCode.EventUnknown];

    /// <summary>One of its times is another now.</summary>
    public static event Action<EventInfo>? OnDateTimeChanged;

    /// <summary>Of its record in the balance.</summary>
    public readonly string m_ReferenceId = referenceId;

    /// <summary>This run, or the last one; what comes next is in <see cref="NextEventStartTime"/>.</summary>
    public DateTime m_StartTime { get; private set; }
    public DateTime EndTime { get; private set; }

    /// <summary>The largest time when there is no other run.</summary>
    public DateTime NextEventStartTime { get; private set; }

    public abstract GameEventType Type { get; }
    public abstract GameHelperMechanic HelperMechanic { get; }

    /// <summary>The event's picture.</summary>
    public abstract string? GetEventSpritePath();
    public abstract string GetName();

    /// <summary>Something waits for the player behind the Portal.</summary>
    public abstract bool NeedShowBuildingNotification();

    /// <summary>What the player has done in it was never told.</summary>
    protected abstract bool NeedUpdateStateInternal();
    protected abstract void UpdateState(JsonObject json);

    /// <returns>none for an event that this balance doesn't know</returns>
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

    /// <summary>And it won't come again.</summary>
    public bool IsEventEnded() => !IsActive() && NextEventStartTime == DateTime.MaxValue;

    public bool HasNextRunBegun() => NextEventStartTime <= ServerTime.UtcNow;

    public bool NeedUpdateState() => !IsEventEnded() && (HasNextRunBegun() || IsActive() && NeedUpdateStateInternal());

    /// <summary>Asks for what the player has done in it. A failure is told to the server's log and to nobody else.</summary>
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

    /// <param name="gone">the event is over: nothing was changed</param>
    protected void Perform(string kind, OnReply done, Action gone, params (string Name, JsonNode? Value)[] args) =>
        GameRequest.EventsPerformAct(m_ReferenceId, Type, kind, args, done, error =>
        {
            if (!s_Unavailable.Contains(error.m_ServerErrorCode)) return false;
            gone();
            return true;
        });
}
