namespace Tyrmoria.Game;

/// <summary>A list with rows of heroes. Above them stands the squad, or the name of their race.</summary>
public abstract partial class CollectionView : Behaviour, IListDelegate
{
    protected const int HeroesInRow = 6;

    [FromLayout] protected RecyclingList m_Scroller = null!;
    [FromLayout] protected LayoutTemplate m_HeroesRowTemplate = null!;
    [FromLayout] protected RaceFilter m_RaceTabs = null!;

    readonly Dictionary<LayoutTemplate, (float Width, float Height)> m_Heights = [];

    public abstract void UpdateView();

    /// <summary>Updates the list when the player comes back to it. It keeps its scroll position.</summary>
    public void Renew() => m_Scroller.StayFor(ShowAgain);

    protected virtual void ShowAgain() => UpdateView();

    protected override void OnEnabled() => m_RaceTabs.OnRaceClicked += OnRaceTabClick;
    protected override void OnDisabled() => m_RaceTabs.OnRaceClicked -= OnRaceTabClick;

    [Listens(typeof(UnitCollectionScrollItem), nameof(UnitCollectionScrollItem.OnUnitCollectionItemClicked))]
    protected abstract void OnUnitClicked(UnitInfo hero);

    protected abstract void OnRaceTabClick(UnitRace race);

    protected void Reload()
    {
        m_Scroller.Delegate = this;
        m_Scroller.Reload();
    }

    protected static int RowsFor(int heroes) => (heroes + HeroesInRow - 1) / HeroesInRow;

    public abstract int GetNumberOfCells(RecyclingList list);
    protected abstract LayoutTemplate TemplateOf(int dataIndex);
    public abstract ListCell GetCellView(RecyclingList list, int dataIndex);

    /// <summary>Rows are measured for each width, because cards grow with the window.</summary>
    public float GetCellViewSize(RecyclingList list, int dataIndex)
    {
        LayoutTemplate template = TemplateOf(dataIndex);
        if (m_Heights.TryGetValue(template, out var known) && known.Width == list.RowWidth) return known.Height;
        Widget sample = template.Create();
        float height = sample.Measure(list.RowWidth).Y;
        sample.DestroyNow();
        m_Heights[template] = (list.RowWidth, height);
        return height;
    }
}
