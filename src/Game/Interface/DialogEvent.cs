namespace Tyrmoria.Game;

/// <summary>
/// An event of one kind of cell. A listener gives its own place and is called only for cells in the same dialog, because another open dialog may have cells of
/// the same kind.
/// </summary>
public sealed class DialogEvent<T>
{
    readonly List<(Behaviour Place, Action<T> Told)> m_Listeners = [];

    public void Listen(Behaviour place, Action<T> told) => m_Listeners.Add((place, told));
    public void Leave(Behaviour place) => m_Listeners.RemoveAll(listener => listener.Place == place);

    /// <param name="place">the cell that raises the event</param>
    public void Raise(Behaviour place, T what)
    {
        BaseDialog? dialog = DialogOf(place);
        // A copy, because a listener may unsubscribe, or open something that subscribes.
        foreach ((Behaviour listener, Action<T> told) in m_Listeners.ToArray())
            if (DialogOf(listener) == dialog) told.RaiseSafely(what);
    }

    static BaseDialog? DialogOf(Behaviour place) => place.Object.GetInParents<BaseDialog>();
}
