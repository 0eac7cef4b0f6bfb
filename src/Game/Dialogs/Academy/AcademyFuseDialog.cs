namespace Tyrmoria.Game;

/// <summary>A tab of the academy.</summary>
public enum AcademyViewType { UnitsFuse = 0, AbilitiesFuse = 1, UnitsDecompose = 2 }

/// <summary>The academy: the player gives heroes up to raise the rank or the abilities of another one, or releases them for materials.</summary>
[ScreenName(Screen)]
public sealed partial class AcademyFuseDialog : BaseDialog
{
    internal const string Screen = "AcademyFuse";

    /// <summary>The player has chosen one race, or Unknown for all of them.</summary>
    public static event Action<UnitRace>? OnUnitRaceChanged;

    [FromLayout] AcademyView[] m_Views = null!;
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] DropDown m_HeroRaceFilter = null!;
    [FromLayout] RedPoint m_AbilityFuseNotification = null!;

    UnitRace m_ChosenRace = UnitRace.Unknown;

    TabViews Tabs => field ??= new(m_Tabs, m_Views, SelectTab);

    protected override void InitDialog()
    {
        base.InitDialog();
        m_HeroRaceFilter.SetOptions([Localization.Get("all_races"),
            .. Enumerable.Range(0, (int)UnitRace.Count).Select(static race => Localization.Get(((UnitRace)race).ToString()))]);
        m_HeroRaceFilter.Changed.Add(OnRaceChosen);
    }

    /// <param name="what">a tab, or the hero whose rank is to be raised</param>
    protected internal override void Open(object? what)
    {
        Show(what is AcademyViewType tab ? tab : AcademyViewType.UnitsFuse);
        if (IsShown() && what is UnitInfo hero) Choose(hero);
    }

    /// <summary>Does the same as a press on this hero or scroll in the list, even if it isn't scrolled into view.</summary>
    internal void Choose(IAbilityUpgradeResource what) => m_Views[Tabs.Selected].OnFuseItemClicked(what);

    public void Show(AcademyViewType tabType)
    {
        Show();
        if (PlayerProfile.Instance.Base?.IsBuildingRepaired(BaseBuildingType.academy) != true)
        {
            Hide();
            UIManager.Instance?.ShowNotifyPopup(Helper.GetWhatOpens(BaseBuildingType.academy, "need_to_repair_academy"));
            return;
        }
        m_HeroRaceFilter.Value = (int)m_ChosenRace + 1;
        // The dialog may still be open below the one that leads here, with another hero chosen. Without this, selecting the same tab wouldn't reset the view.
        Tabs.Select(-1);
        SelectTab((int)tabType);
        UpdateAbilityFuseNotification();
    }

    public void SelectTab(int tabIndex)
    {
        if (Tabs.Select(tabIndex)) m_Views[tabIndex].InitView(m_ChosenRace);
    }

    protected internal override void Renew()
    {
        if (Tabs.Selected < 0) return;
        m_Views[Tabs.Selected].Renew();
        UpdateAbilityFuseNotification();
    }

    /// <param name="race">Unknown for all of them</param>
    internal void ChooseRace(UnitRace race)
    {
        m_HeroRaceFilter.Value = (int)race + 1;
        OnRaceChosen();
    }

    void OnRaceChosen()
    {
        m_ChosenRace = (UnitRace)(m_HeroRaceFilter.Value - 1);
        OnUnitRaceChanged.RaiseSafely(m_ChosenRace);
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show((AcademyViewType)Tabs.Selected switch
    {
        AcademyViewType.UnitsFuse => GameHelperMechanic.AcademyUnitRankUp,
        AcademyViewType.AbilitiesFuse => GameHelperMechanic.AcademyAbilityLevelUp,
        _ => GameHelperMechanic.HeroesDecomposition,
    });

    [Listens(typeof(AbilitiesFuseView), nameof(AbilitiesFuseView.OnAbilityUpgraded))]
    void UpdateAbilityFuseNotification()
    {
        if (PlayerProfile.Instance.PlayerHeroes.Values.Any(AbilityTraining.CanTrain)) m_AbilityFuseNotification.Show();
        else m_AbilityFuseNotification.Hide();
    }

    protected override void OnHide()
    {
        base.OnHide();
        Tabs.Select(-1);
        m_ChosenRace = UnitRace.Unknown;
    }
}
