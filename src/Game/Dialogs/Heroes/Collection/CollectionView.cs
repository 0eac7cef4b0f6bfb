namespace Tyrmoria.Game;

/// <summary>Heroes in rows below something else: the army, or the name of their people.</summary>
public abstract partial class CollectionView : Behaviour, IListDelegate
{
    protected const int HeroesInRow = 6;

    [FromLayout] protected RecyclingList m_Scroller = null!;
    [FromLayout] protected LayoutTemplate m_HeroesRowTemplate = null!;
    [FromLayout] protected RaceFilter m_RaceTabs = null!;

    readonly Dictionary<LayoutTemplate, (float Width, float Height)> m_Heights = [];

    public abstract void UpdateView();

    /// <summary>The same heroes, whatever has become of them: whoever comes back stands where he was.</summary>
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

    /// <summary>Cards grow with the window, and rows with their cards.</summary>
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
