namespace Tyrmoria.Game;

/// <summary>The part of the events dialog that belongs to one type of event.</summary>
public abstract class EventView : Behaviour
{
    protected static EventsDialog Dialog => UIManager.Instance!.GetDialog<EventsDialog>()!;

    public abstract GameEventType GetEventType();

    /// <summary>Dialogs that make no sense without the event; they close when it ends.</summary>
    public abstract IReadOnlyList<Type> GetLinkedDialogs();

    public abstract void UpdateView(EventInfo info);

    /// <summary>Callback for refused requests: the event is over, and nothing has changed.</summary>
    private protected void TellGone() => Dialog.Waiting.End("event_unavailable");

    protected override void OnDisabled() => Object.GetInParents<EventsDialog>()?.Waiting.End();
}
