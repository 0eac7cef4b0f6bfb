/*
 * Lists the events and shows the view that fits the chosen one. OnShow asks the manager for the
 * events; its answer arrives in OnEventsUpdated, which selects an event. SelectEventItem loads the
 * event's state if that is needed, and ProcessEventItemSelection then shows either the matching
 * view or a placeholder. m_SelectedEvent is the state they share, and late replies and timer
 * changes are checked against it.
 */
namespace Tyrmoria.Game;

/// <summary>The dialog of the Portal: a list of the present and the next events, and the chosen event itself.</summary>
[ScreenName("Events")]
public sealed partial class EventsDialog : BaseDialog
{
    const string KeyEventUnavailable = "event_unavailable", KeyEventEnded = "event_ended";

    [FromLayout] EventView[] m_Views = null!;
    [FromLayout] Widget m_Placeholder = null!;
    [FromLayout] Label m_PlaceholderText = null!;
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] RecyclingList m_EventItemsScroll = null!;
    [FromLayout] Widget m_Frame = null!;

    /// <summary>A copy, because the manager may refill its own list at any time.</summary>
    EventInfo[] m_ScrollData = [];
    /// <summary>
    /// Null from the opening until the events arrive, and again after hiding.
    /// </summary>
    EventInfo? m_SelectedEvent;

    protected override void OnShow()
    {
        base.OnShow();
        Clear();
        m_ScrollData = [];
        // Shown with no data, so that entries from the last opening don't stay visible while the
        // new ones load.
        ShowList();
        m_Frame.SetActive(true);
        // The waiting state begins before the request and is ended by OnEventsUpdated.
        Waiting.Load(m_EventItemsScroll);
        EventsManager.Instance.UpdateEvents(fullUpdate: false);
    }

    /// <summary>If the next run of an event has begun, the server is asked, because only the server knows when it ends.</summary>
    protected internal override void Renew()
    {
        if (EventsManager.Instance.NeedUpdateEvents()) EventsManager.Instance.UpdateEvents(fullUpdate: false);
    }

    protected override void OnHide()
    {
        base.OnHide();
        Clear();
    }

    void Clear()
    {
        m_SelectedEvent = null;
        m_TitleText.Text = Localization.Get("portal_title");
        HideViews();
    }

    void HideViews()
    {
        foreach (EventView view in m_Views) view.Object.SetActive(false);
        m_Placeholder.SetActive(false);
    }

    void ShowList() =>
        m_EventItemsScroll.Show<EventItem, EventInfo>(m_ScrollData, (item, info) => item.SetInfo(info, info == m_SelectedEvent), m_EventItemsScroll.Share);

    [Listens(typeof(EventsManager), nameof(EventsManager.OnEventsUpdated))]
    void OnEventsUpdated(IReadOnlyList<EventInfo> events)
    {
        Waiting.End();
        m_Frame.SetActive(false);
        if (events.Count == 0)
        {
            Navigator.Tell("no_current_events");
            Hide();
            return;
        }
        m_ScrollData = [.. events];
        // Prefers the first active event and falls back to the first of the list, which exists
        // because the empty case has returned above.
        SelectEventItem(Array.Find(m_ScrollData, static info => info.IsActive()) ?? m_ScrollData[0]);
    }

    [Listens(typeof(EventItem), nameof(EventItem.OnClickItem))]
    void SelectEventItem(EventInfo info)
    {
        m_SelectedEvent = info;
        // The list is shown again because the look of each entry depends on m_SelectedEvent.
        ShowList();
        HideViews();
        m_TitleText.Text = info.GetName();
        if (!info.NeedUpdateState())
        {
            ProcessEventItemSelection(info);
            return;
        }
        Waiting.Hold();
        info.Load(() =>
        {
            Waiting.End();
            // The player may have chosen another event, or closed the dialog, while this one was
            // loading; its reply must then not replace what is on screen.
            if (info == m_SelectedEvent) ProcessEventItemSelection(info);
        }, () =>
        {
            Waiting.End();
            if (info == m_SelectedEvent) ShowUnavailablePlaceHolderAndNotify(KeyEventUnavailable);
        });
    }

    void ProcessEventItemSelection(EventInfo info)
    {
        // Checked only now, as loading may have changed the state or taken until the end of the
        // event.
        if (!info.IsActive())
        {
            ShowUnavailablePlaceHolderAndNotify(info.IsEventEnded() ? KeyEventEnded : KeyEventUnavailable);
            return;
        }
        FirstHelp.TryForceShowGameHelperDialog(info.HelperMechanic);
        foreach (EventView view in m_Views)
        {
            bool isIts = view.GetEventType() == info.Type;
            view.Object.SetActive(isIts);
            if (isIts) view.UpdateView(info);
        }
    }

    void ShowUnavailablePlaceHolderAndNotify(string term)
    {
        m_PlaceholderText.Text = Localization.Get(term);
        m_Placeholder.SetActive(true);
        Navigator.Tell(term);
    }

    /// <summary>The chosen event has begun or ended. After its end, all dialogs that belong to it are closed, and a text says that it is over.</summary>
    [Listens(typeof(EventItem), nameof(EventItem.OnEventTimeStateChanged))]
    void OnEventItemTimeStatusChanged(EventInfo info)
    {
        if (info != m_SelectedEvent) return;
        // A new run needs fresh data, so the event goes through the whole selection again,
        // including the loading.
        if (info.HasNextRunBegun())
        {
            SelectEventItem(info);
            return;
        }
        // Goes on only if the event is over and its view is on screen; otherwise there is nothing
        // to close, and the player would get a message for no reason.
        if (info.IsActive() || Array.Find(m_Views, view => view.GetEventType() == info.Type) is not { Object.ActiveInTree: true } view) return;
        HideViews();
        foreach (Type linked in view.GetLinkedDialogs()) UIManager.Instance?.HideDialog(linked);
        ShowUnavailablePlaceHolderAndNotify(info.IsEventEnded() ? KeyEventEnded : KeyEventUnavailable);
    }

    void OnClickInfo()
    {
        // With no event chosen, or one without a helper mechanic, the pattern fails and the click
        // does nothing.
        if (m_SelectedEvent is { HelperMechanic: not GameHelperMechanic.Unknown and var mechanic })
            UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(mechanic);
    }
}
