namespace Tyrmoria.Engine;

/// <summary>
/// The listeners to a click or another event of a widget: the method that its
/// layout names, and those that code adds and replaces while the program runs.
/// </summary>
public sealed class Signal
{
    readonly List<Action> m_Added = [];

    /// <summary>Set by the layout file; stays when code replaces its own listeners.</summary>
    public Action? FromLayout { get; set; }

    public bool HasListeners => FromLayout is not null || m_Added.Count > 0;

    public void Add(Action listener) => m_Added.Add(listener);

    /// <summary>Removes the listeners that code has added.</summary>
    public void RemoveAdded() => m_Added.Clear();

    public void Replace(Action listener)
    {
        m_Added.Clear();
        m_Added.Add(listener);
    }

    public void Raise()
    {
        if (FromLayout is { } first) Guard(first);
        // By index: a listener may add or remove others.
        for (int i = 0; i < m_Added.Count; i++) Guard(m_Added[i]);
    }

    static void Guard(Action listener)
    {
        try { listener(); }
        catch (Exception exception) { Log.Error("A listener of the interface", exception); }
    }
}
