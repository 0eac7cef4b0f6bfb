namespace Tyrmoria.Game;

/// <summary>Shows a hero of another player: his equipment and his abilities. The arrows lead to the other heroes of the army.</summary>
public sealed partial class PvpOpponentHeroInfoDialog : BaseDialog
{
    const int SkillsTab = 0;

    [FromLayout] DialogTextTab[] m_Tabs = null!;
    [FromLayout] UnitInfoTabGroup[] m_TabViews = null!;
    [FromLayout] EquipmentItemCell[] m_EquipmentSlots = null!;
    [FromLayout] StarsRow m_Stars = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_PowerText = null!;
    [FromLayout] Label m_HeroLevelText = null!;
    [FromLayout] Icon m_BattleRoleIcon = null!;
    [FromLayout] Icon m_RaceRoleIcon = null!;
    [FromLayout] Showcase m_AnimationParent = null!;
    [FromLayout] HeroDialogAnimation m_HeroDialogAnimation = null!;
    [FromLayout] EquippedSetsView m_SetsView = null!;
    [FromLayout] Widget[] m_Arrows = null!;

    IReadOnlyList<UnitInfo> m_Units = [];
    int m_CurrentHeroIndex, m_ActiveTabIndex = SkillsTab;

    TabViews Tabs => field ??= new(m_Tabs, m_TabViews, SelectTab);

    public UnitInfo? UnitInfo { get; private set; }

    public void Show(UnitInfo unitInfo) => Show(0, [unitInfo]);

    public void Show(int heroIndex, IReadOnlyList<UnitInfo> units)
    {
        Show();
        m_Units = units;
        m_CurrentHeroIndex = heroIndex;
        foreach (Widget arrow in m_Arrows) arrow.SetActive(units.Count > 1);
        UpdateInfo(units[heroIndex]);
    }

    void UpdateInfo(UnitInfo hero)
    {
        UnitInfo = hero;
        UnitData? kind = hero.GetData();
        m_NameText.Text = Localization.Get(kind?.Name ?? "");
        m_HeroLevelText.Text = Localization.Format("unit_info_lv", hero.Level);
        m_PowerText.Text = Localization.Format("unit_info_power", UIHelper.FormatPower(hero.GetPower()));
        m_BattleRoleIcon.Drawing = kind is null ? null : ResourcesHelper.GetRoleIcon(kind.BattleRole, light: true);
        m_RaceRoleIcon.Drawing = kind is null ? null : ResourcesHelper.GetRaceIcon(kind.Race, light: true);
        m_Stars.UpdateStars(hero.Rank);
        m_AnimationParent.Race = ArtNames.People(kind?.Race ?? UnitRace.Unknown);
        m_HeroDialogAnimation.Show(kind);
        m_SetsView.ShowEquippedSets(hero);
        foreach (EquipmentItemCell slot in m_EquipmentSlots)
        {
            slot.SetInteractable(hero.m_IsAvalable);
            slot.UpdateInfo(hero, animated: false);
        }
        SelectTab(m_ActiveTabIndex);
    }

    void SelectTab(int tabIndex)
    {
        m_ActiveTabIndex = tabIndex;
        Tabs.Select(tabIndex);
        m_TabViews[tabIndex].UpdateView(UnitInfo!);
    }

    void OnClickLeft() => Step(-1);
    void OnClickRight() => Step(1);

    void Step(int by)
    {
        m_CurrentHeroIndex = (m_CurrentHeroIndex + by + m_Units.Count) % m_Units.Count;
        UpdateInfo(m_Units[m_CurrentHeroIndex]);
    }

    [Listens(typeof(EquipmentItemCell), nameof(EquipmentItemCell.OnClickEvent))]
    static void OnClickSlot(EquipmentItemCell cell)
    {
        if (cell.Item is { } item) UIManager.Instance?.GetDialog<EquipmentExploreDialog>()?.Show(item, null, needHideButtons: true);
    }

    protected override void OnDisabled() => m_ActiveTabIndex = SkillsTab;
}
