namespace Tyrmoria.Game;

/// <summary>Tabs, and what each of them shows. Their layout needs no <c>click</c>.</summary>
sealed class TabViews
{
    readonly DialogTab[] m_Tabs;
    readonly Widget[] m_Views;
    readonly Action<int>? m_Changed;

    /// <param name="views">one for each tab; fewer, and the others show what <paramref name="changed"/> makes of them</param>
    public TabViews(DialogTab[] tabs, Widget[] views, Action<int>? changed = null)
    {
        (m_Tabs, m_Views, m_Changed) = (tabs, views, changed);
        for (int i = 0; i < tabs.Length; i++)
        {
            int tab = i;
            ((Widget)tabs[i].Object).Click.Add(() => Select(tab));
        }
    }

    /// <summary>-1 before the first one is chosen.</summary>
    public int Selected { get; private set; } = -1;

    public void Select(int index)
    {
        Selected = index;
        for (int i = 0; i < m_Tabs.Length; i++) m_Tabs[i].SetSelected(i == index);
        for (int i = 0; i < m_Views.Length; i++) m_Views[i].SetActive(i == index);
        m_Changed?.Invoke(index);
    }
}
