namespace Tyrmoria.Game;

/// <summary>
/// The tabs of a screen and what each of them shows. Both stand in the layout, in the same order, and nowhere else: a press tells the screen the
/// tab's place in that order, so a tab needs no <c>click</c>.
/// </summary>
sealed class TabViews
{
    readonly DialogTab[] m_Tabs;
    readonly SceneObject[] m_Views;

    /// <param name="pressed">what a press does: the screen calls <see cref="Select"/>, unless the tab is closed for now</param>
    public TabViews(DialogTab[] tabs, Behaviour[] views, Action<int> pressed) : this(tabs, Array.ConvertAll(views, static view => view.Object), pressed) { }

    public TabViews(DialogTab[] tabs, SceneObject[] views, Action<int> pressed) : this(tabs, pressed)
    {
        if (views.Length != tabs.Length) Log.Error($"{pressed.Target?.GetType().Name} has {tabs.Length} tabs, but {views.Length} views for them");
        m_Views = views;
    }

    /// <summary>Tabs that share what stands below them, such as one list.</summary>
    public TabViews(DialogTab[] tabs, Action<int> pressed)
    {
        (m_Tabs, m_Views) = (tabs, []);
        for (int i = 0; i < tabs.Length; i++)
        {
            int tab = i;
            ((Widget)tabs[i].Object).Click.Add(() => pressed(tab));
        }
    }

    /// <summary>-1 while none is.</summary>
    public int Selected { get; private set; } = -1;

    /// <param name="index">-1 for none: then the next choice is a new one, whichever it is</param>
    /// <returns>whether it wasn't selected already; then its view wants to be filled</returns>
    public bool Select(int index)
    {
        if (index == Selected) return false;
        Selected = index;
        for (int i = 0; i < m_Tabs.Length; i++) m_Tabs[i].SetSelected(i == index);
        for (int i = 0; i < m_Views.Length; i++) m_Views[i].SetActive(i == index);
        return true;
    }
}
