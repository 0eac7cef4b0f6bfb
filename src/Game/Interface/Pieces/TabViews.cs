namespace Tyrmoria.Game;

/// <summary>
/// The tabs of a screen and the view of each tab. Both are listed only in the layout, in the same order. A press gives the screen the index of the tab, so a
/// tab needs no <c>click</c>.
/// </summary>
sealed class TabViews
{
    readonly DialogTab[] m_Tabs;
    readonly SceneObject[] m_Views;

    /// <param name="pressed">gets the index of the pressed tab; the screen then calls <see cref="Select"/>, unless the tab is locked</param>
    public TabViews(DialogTab[] tabs, Behaviour[] views, Action<int> pressed) : this(tabs, Array.ConvertAll(views, static view => view.Object), pressed) { }

    public TabViews(DialogTab[] tabs, SceneObject[] views, Action<int> pressed) : this(tabs, pressed)
    {
        if (views.Length != tabs.Length) Log.Error($"{pressed.Target?.GetType().Name} has {tabs.Length} tabs, but {views.Length} views for them");
        m_Views = views;
    }

    /// <summary>For tabs that share one view, such as a list.</summary>
    public TabViews(DialogTab[] tabs, Action<int> pressed)
    {
        (m_Tabs, m_Views) = (tabs, []);
        for (int i = 0; i < tabs.Length; i++)
        {
            int tab = i;
            ((Widget)tabs[i].Object).Click.Add(() => pressed(tab));
        }
    }

    /// <summary>The index of the selected tab, or -1.</summary>
    public int Selected { get; private set; } = -1;

    /// <param name="index">-1 for none: then the next selection always counts as new</param>
    /// <returns>true if the tab wasn't selected before; the caller then has to fill its view</returns>
    public bool Select(int index)
    {
        if (index == Selected) return false;
        Selected = index;
        for (int i = 0; i < m_Tabs.Length; i++) m_Tabs[i].SetSelected(i == index);
        for (int i = 0; i < m_Views.Length; i++) m_Views[i].SetActive(i == index);
        return true;
    }
}
