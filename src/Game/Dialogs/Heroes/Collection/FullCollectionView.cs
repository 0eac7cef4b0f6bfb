namespace Tyrmoria.Game;

/// <summary>All heroes of the game, race by race. Those whom the player has never had are grey.</summary>
public sealed class FullCollectionView : CollectionView
{
    const float WaySeconds = 0.8f;

    [FromLayout] LayoutTemplate m_RaceDividerTemplate = null!;
    [FromLayout] Label m_OpenedHeroesCounter = null!;

    /// <summary>Index of the first row of each race, and the end of the last one.</summary>
    readonly int[] m_DividerCellIndexes = new int[(int)UnitRace.Count + 1];

    protected override void OnCreated()
    {
        for (UnitRace race = 0; race < UnitRace.Count; race++)
            m_DividerCellIndexes[(int)race + 1] = m_DividerCellIndexes[(int)race] + 1 + RowsFor(UnitsDataStorage.Instance.GetHeroesOf(race).Count);
        m_Scroller.Scrolled += UpdateTabs;
    }

    public override void UpdateView()
    {
        m_OpenedHeroesCounter.Text =
            $"{Localization.Get("opened_heroes")} {PlayerProfile.Instance.UnitsEverOpened.Count} / {UnitsDataStorage.Instance.HeroesTotalAmount}";
        Reload();
        UpdateTabs();
    }

    protected override void OnUnitClicked(UnitInfo hero) => UIManager.Instance!.GetDialog<HeroInfoDialog>()?.Show(hero, HeroInfoDialog.CyclingMode.Collection);

    /// <summary>The heroes of the last race may never reach the upper edge, so the tab that was pressed is selected on arrival.</summary>
    protected override void OnRaceTabClick(UnitRace race) =>
        m_Scroller.JumpTo(m_DividerCellIndexes[(int)race], seconds: WaySeconds, ease: Ease.InOutCubic, arrived: () => m_RaceTabs.Select(race));

    /// <summary>
    /// Selects the race at a certain line of the view. On the way to the end of the list, this line
    /// moves from the upper edge to the lower one: otherwise the last race would never be selected.
    /// </summary>
    void UpdateTabs()
    {
        float line = m_Scroller.ScrollPosition + m_Scroller.Share * m_Scroller.ViewLength;
        foreach (ListCell row in m_Scroller.Shown)
            if (m_Scroller.StartOf(row.DataIndex) <= line) m_RaceTabs.Select(RaceOf(row.DataIndex));
    }

    UnitRace RaceOf(int dataIndex)
    {
        UnitRace race = UnitRace.Count - 1;
        while (race > 0 && m_DividerCellIndexes[(int)race] > dataIndex) race--;
        return race;
    }

    bool IsDivider(int dataIndex) => m_DividerCellIndexes[(int)RaceOf(dataIndex)] == dataIndex;

    public override int GetNumberOfCells(RecyclingList list) => m_DividerCellIndexes[^1];

    protected override LayoutTemplate TemplateOf(int dataIndex) => IsDivider(dataIndex) ? m_RaceDividerTemplate : m_HeroesRowTemplate;

    public override ListCell GetCellView(RecyclingList list, int dataIndex)
    {
        UnitRace race = RaceOf(dataIndex);
        if (IsDivider(dataIndex))
        {
            RaceDividerCell divider = list.Take<RaceDividerCell>(m_RaceDividerTemplate);
            divider.SetupCell(race);
            return divider;
        }
        HeroesCollectionRow row = list.Take<HeroesCollectionRow>(m_HeroesRowTemplate);
        int first = (dataIndex - m_DividerCellIndexes[(int)race] - 1) * HeroesInRow;
        for (int i = 0; i < HeroesInRow; i++) row.SetHeroWithData(UnitsDataStorage.Instance.GetHeroesOf(race).ElementAtOrDefault(first + i), i);
        return row;
    }
}

/// <summary>The name of a race, above its heroes.</summary>
public sealed class RaceDividerCell : ListCell
{
    [FromLayout] Icon m_RaceIcon = null!;
    [FromLayout] Label m_RaceName = null!;

    public void SetupCell(UnitRace race)
    {
        m_RaceIcon.Drawing = ResourcesHelper.GetRaceIcon(race, light: true);
        m_RaceName.Text = UIHelper.GetPeopleLoc(race);
    }
}
