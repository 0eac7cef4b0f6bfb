/*
 * Lists the player's heroes in a scroller whose row 0 is the squad and whose further rows hold six
 * heroes each. ReloadData rebuilds m_OpenedHeroes from the heroes outside the squad, filtered by
 * race; the row count, the cells, the newcomer button and the clicks then read that list. Changes
 * of the army or the collection ask for a reload through OncePerFrame, while a press on a race tab
 * reloads at once. Row indexes are shifted by one against the rows of the hero list, and both
 * directions of that conversion must agree.
 */
namespace Tyrmoria.Game;

/// <summary>The player's heroes: those in the squad first, then the others, the strongest first.</summary>
public sealed partial class ArmyCollectionView : CollectionView
{
    const string MageTower = "MageTower";

    [FromLayout] LayoutTemplate m_PlayerArmyTemplate = null!;
    [FromLayout] Label m_CurrentHeroesAmount = null!;
    [FromLayout] Widget m_NobodyElse = null!;
    [FromLayout] EmptyNote m_NobodyText = null!;
    [FromLayout] Button m_ButtonMageTower = null!;
    [FromLayout] Button m_ButtonCall = null!;

    /// <summary>Scrolls down to a new hero. The list itself always opens at the squad, where players press without looking.</summary>
    [FromLayout] Widget m_ButtonNewcomer = null!;
    [FromLayout] Portrait m_NewcomerFace = null!;

    List<UnitInfo> m_OpenedHeroes = [];
    UnitRace m_SelectedRace = UnitRace.Unknown;
    /// <summary>
    /// Made once in OnCreated, so both listeners pass the same delegate to OncePerFrame.
    /// </summary>
    Action m_ReloadData = null!;

    static PlayerProfile Player => PlayerProfile.Instance;

    protected override void OnCreated() => m_ReloadData = ReloadData;

    public override void UpdateView()
    {
        // Goes through the tab handler, so the filter, the selected chip and the list return to
        // all races together.
        OnRaceTabClick(UnitRace.Unknown);
        UpdateHeroesAmount();
    }

    /// <summary>
    /// Unlike UpdateView, this leaves m_SelectedRace alone, so the race filter survives when the
    /// player comes back.
    /// </summary>
    protected override void ShowAgain()
    {
        ReloadData();
        UpdateHeroesAmount();
    }

    protected override void OnRaceTabClick(UnitRace race)
    {
        // The race is stored within the call, because ReloadData reads it on the next line.
        m_RaceTabs.Select(m_SelectedRace = race);
        ReloadData();
    }

    [Listens(typeof(PlayerArmyInfo), nameof(PlayerArmyInfo.OnArmyChanged))]
    void OnArmyChanged() => FrameLoop.OncePerFrame(m_ReloadData);

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnHeroesCollectionChanged))]
    void OnCollectionChanged()
    {
        FrameLoop.OncePerFrame(m_ReloadData);
        UpdateHeroesAmount();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnHeroesCollectionSlotsAmountChanged))]
    void UpdateHeroesAmount() =>
        m_CurrentHeroesAmount.Text = $"{Localization.Get("current_heroes")} {Player.PlayerHeroes.Count} / {Player.HeroesCollectionSlotsAmount}";

    void OnClickMageTower() => Navigator.Current.Open(MageTower);

    void OnClickCall()
    {
        if (Player.Inventory.GetMaterial(Souls.SomebodyNew()?.SoulData?.Id) is { } souls)
            SoulCall.Call(souls, UIManager.Instance!.GetDialog<HeroesCollectionDialog>()!);
    }

    void OnClickBuySlots() => UIManager.Instance!.ShowDialog(typeof(ExpandHeroesCollectionDialog));

    void ReloadData()
    {
        // The filter keeps the order of AtRest. Once a race is selected, a hero without unit data
        // drops out, as null equals no race.
        m_OpenedHeroes = [.. AtRest().Where(hero => m_SelectedRace == UnitRace.Unknown || hero.GetData()?.Race == m_SelectedRace)];
        m_NobodyElse.SetActive(m_OpenedHeroes.Count == 0);
        bool canCall = Souls.CanCallSomebodyNew();
        // A hero who can be called takes precedence. Otherwise the unfiltered AtRest tells two
        // cases apart: either there are heroes outside the squad, but none of this race, or there
        // are none at all.
        m_NobodyText.Text = canCall ? Localization.Format("heroes_somebody_waits", Localization.Get(Souls.SomebodyNew()?.Name ?? ""))
            : Localization.Get(AtRest().Any() ? "heroes_nobody_of_race" : "heroes_nobody_else");
        m_ButtonCall.SetActive(canCall);
        m_ButtonMageTower.SetActive(!canCall && Navigator.Current.CanOpen(MageTower));
        Reload();
        ShowNewcomer();
    }

    /// <summary>
    /// Searches the filtered list, so a new hero of another race gives -1, just as no new hero
    /// does. Of several, the strongest is found, as he comes first.
    /// </summary>
    int FindNewcomer() => m_OpenedHeroes.FindIndex(static hero => UINotificationsManager.Instance.IsNewHero(hero.m_DbId!));

    /// <summary>Shows the button that leads to a new hero, unless he is in the first row and thus visible anyway.</summary>
    [Listens(typeof(UINotificationsHeroes), nameof(UINotificationsHeroes.OnHeroesNotificationUpdated))]
    void ShowNewcomer()
    {
        int newcomer = FindNewcomer();
        // Indexes 0 to 5 are the first row below the squad. The result -1 fails the test too and
        // hides the button.
        m_ButtonNewcomer.SetActive(newcomer >= HeroesInRow);
        if (newcomer >= 0 && m_OpenedHeroes[newcomer].GetData() is { } unit)
            (m_NewcomerFace.Figure, m_NewcomerFace.Rarity) = (unit.TemplateName, ResourcesHelper.GetUnitFrame(unit.Rarity));
    }

    /// <summary>
    /// Searches again at the press; if nobody is new any more, -1 leads to the squad.
    /// </summary>
    void OnClickNewcomer() => BringIntoSight(FindNewcomer());

    /// <summary>The heroes outside the squad, the strongest first.</summary>
    internal static IEnumerable<UnitInfo> AtRest() => Player.PlayerHeroes.Values
        .Where(static hero => !Player.IsHeroInArmy(PlayerArmyType.Default, hero.m_DbId!))
        .OrderByDescending(static hero => hero.Rank).ThenByDescending(static hero => hero.GetPower()).ThenByDescending(static hero => hero.Level)
        .ThenBy(static hero => hero.m_DbId, StringComparer.Ordinal);

    /// <summary>
    /// The dialog gets the heroes in the order of the screen: the squad, then the others as
    /// filtered by race.
    /// </summary>
    protected override void OnUnitClicked(UnitInfo hero) =>
        UIManager.Instance!.GetDialog<HeroInfoDialog>()
            ?.Show(hero, HeroInfoDialog.CyclingMode.Army, [.. Player.GetArmyUnitsList(PlayerArmyType.Default), .. m_OpenedHeroes]);

    /// <summary>
    /// The squad's row is there even if nobody else is: 0 heroes give 1 row, 7 heroes give 3.
    /// </summary>
    public override int GetNumberOfCells(RecyclingList list) => RowsFor(m_OpenedHeroes.Count) + 1;

    protected override LayoutTemplate TemplateOf(int dataIndex) => dataIndex == 0 ? m_PlayerArmyTemplate : m_HeroesRowTemplate;

    public override ListCell GetCellView(RecyclingList list, int dataIndex)
    {
        if (dataIndex == 0)
        {
            PlayerArmyCell army = list.Take<PlayerArmyCell>(m_PlayerArmyTemplate);
            army.UpdateCellView(m_OpenedHeroes.Count > 0);
            return army;
        }
        HeroesCollectionRow row = list.Take<HeroesCollectionRow>(m_HeroesRowTemplate);
        // Row 2 starts at hero (2 - 1) * 6 = 6. All six places are written, with null past the end
        // of the list, so a reused row can't keep an earlier hero.
        for (int i = 0; i < HeroesInRow; i++) row.SetHero(m_OpenedHeroes.ElementAtOrDefault((dataIndex - 1) * HeroesInRow + i), i);
        return row;
    }

    /// <summary>For lessons: scrolls to the hero of this kind and returns his card.</summary>
    internal SceneObject? Find(string unitId)
    {
        if (!Object.ActiveInTree) return null;
        // A hero who isn't in the list gives -1 and so the squad's row, which is then searched in
        // the same way. That is how squad members are found. If a kind is in both, the one outside
        // the squad wins; if the filter hides him and the squad lacks him, the result is null.
        int row = BringIntoSight(m_OpenedHeroes.FindIndex(hero => hero.GameDataId == unitId));
        return m_Scroller.CellAt(row) is HeroesCell cell ? cell.Find(unitId) : null;
    }

    /// <param name="index">of the hero in <see cref="m_OpenedHeroes"/>; below zero: the squad</param>
    int BringIntoSight(int index)
    {
        // The squad is the first row, the other heroes follow it.
        int row = index < 0 ? 0 : 1 + index / HeroesInRow;
        // Jumps only if the row isn't wholly in view. With a view of 500 at position 200, a row
        // from 600 to 750 ends below the edge at 700, so the list jumps; a row from 300 to 450
        // leaves it in place.
        float start = m_Scroller.StartOf(row);
        if (start < m_Scroller.ScrollPosition || start + m_Scroller.LengthOf(row) > m_Scroller.ScrollPosition + m_Scroller.ViewLength) m_Scroller.JumpTo(row);
        return row;
    }
}
