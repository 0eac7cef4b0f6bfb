namespace Tyrmoria.Game;

/// <summary>What the events dialog shows of one kind of event.</summary>
public abstract class EventView : Behaviour
{
    protected static EventsDialog Dialog => UIManager.Instance!.GetDialog<EventsDialog>()!;

    public abstract GameEventType GetEventType();

    /// <summary>Dialogs that make no sense without the event; they close when it ends.</summary>
    public abstract IReadOnlyList<Type> GetLinkedDialogs();

    public abstract void UpdateView(EventInfo info);

    /// <summary>For refused acts: nothing has changed, but the event is over.</summary>
    private protected void TellGone() => Dialog.Waiting.End("event_unavailable");

    protected override void OnDisabled() => Object.GetInParents<EventsDialog>()?.Waiting.End();
}
