namespace Tyrmoria.Game;

/// <summary>
/// What a kind of cell tells. Whoever listens says where he stands, and hears only what happens in his own dialog: another one that is
/// open has cells of the same kind.
/// </summary>
public sealed class DialogEvent<T>
{
    readonly List<(Behaviour Place, Action<T> Told)> m_Listeners = [];

    public void Listen(Behaviour place, Action<T> told) => m_Listeners.Add((place, told));
    public void Leave(Behaviour place) => m_Listeners.RemoveAll(listener => listener.Place == place);

    /// <param name="place">the cell that tells it</param>
    public void Raise(Behaviour place, T what)
    {
        BaseDialog? dialog = DialogOf(place);
        // Who hears of it may leave, or open something that listens too.
        foreach ((Behaviour listener, Action<T> told) in m_Listeners.ToArray())
            if (DialogOf(listener) == dialog) told.RaiseSafely(what);
    }

    static BaseDialog? DialogOf(Behaviour place) => place.Object.GetInParents<BaseDialog>();
}
