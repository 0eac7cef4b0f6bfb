namespace Tyrmoria.Game;

/// <summary>An event in the list, with the time that it has left, or until it comes.</summary>
public sealed partial class EventItem : ListCell
{
    public static DialogEvent<EventInfo> OnClickItem { get; } = new();

    /// <summary>Raised when an event begins or ends while the list is open.</summary>
    public static DialogEvent<EventInfo> OnEventTimeStateChanged { get; } = new();

    [FromLayout] Icon m_EventItemImage = null!;
    [FromLayout] Label m_EventName = null!;
    [FromLayout] Label m_EndsInText = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] Label m_EventEndedText = null!;

    public EventInfo? EventInfo { get; private set; }

    public void SetInfo(EventInfo info, bool selected)
    {
        EventInfo = info;
        m_EventItemImage.Drawing = ResourcesHelper.GetSprite(info.GetEventSpritePath());
        m_EventName.Text = info.GetName();
        ((Card)Object).Look = selected ? CardLook.Chosen : CardLook.Plain;
        UpdateTimerView();
    }

    public void UpdateTimerView()
    {
        if (EventInfo is not { } info) return;
        bool isActive = info.IsActive(), isEnded = info.IsEventEnded();
        m_EventItemImage.Look = isActive || isEnded ? IconLook.Normal : IconLook.Grey;
        m_EventEndedText.SetActive(isEnded);
        m_EndsInText.Text = isEnded ? "" : Localization.Get(isActive ? "end_after" : "starts_in");
        if (isEnded) m_TimerText.Stop("");
        // If the next run should have begun by now, the timer stays at zero until the server has been asked.
        else if (!isActive && info.HasNextRunBegun()) m_TimerText.Stop(UIHelper.TimeLeft(TimeSpan.Zero));
        else m_TimerText.Show(isActive ? info.EndTime : info.NextEventStartTime, ChangeState);
    }

    void ChangeState()
    {
        UpdateTimerView();
        OnEventTimeStateChanged.Raise(this, EventInfo!);
    }

    [Listens(typeof(Client.EventInfo), nameof(Client.EventInfo.OnDateTimeChanged))]
    void OnTimesChanged(EventInfo info)
    {
        if (info == EventInfo) UpdateTimerView();
    }

    void OnClick()
    {
        if (EventInfo is { } info) OnClickItem.Raise(this, info);
    }
}
