namespace Tyrmoria.Game;

/// <summary>One hero, whether the player owns him or not: his figure with the items, and tabs with what he can do.</summary>
[ScreenName("HeroInfo")]
public sealed partial class HeroInfoDialog : BaseDialog
{
    public enum TabType { Skills = 0, Attributes = 1, History = 2 }

    [FromLayout] DialogTextTab[] m_Tabs = null!;
    [FromLayout] UnitInfoTabGroup[] m_TabViews = null!;
    [FromLayout] HeroInfoView m_UnitView = null!;
    [FromLayout] HeroEquipmentView m_EquipmentView = null!;
    [FromLayout] DialogTextTab m_EquipmentTab = null!;

    UnitInfo? m_Unit;

    /// <summary>The last chosen tab. It is remembered while the list of items takes the place of the tabs.</summary>
    int m_ActiveTabIndex = -1;

    TabViews Tabs => field ??= new(m_Tabs, m_TabViews, SelectOrUpdateTab);

    public HeroInfoView UnitView => m_UnitView;

    /// <summary>The slot whose item was taken to the smithy: its list is open again when the player comes back.</summary>
    internal EquipmentItemCell? SlotAtSmithy { private get; set; }

    protected override void InitDialog()
    {
        base.InitDialog();
        m_CloseButton?.Tutorial = "hero.close";
        TutorialTargets.Add("hero.item", this, m_EquipmentView.Find);
    }

    public void Show(UnitInfo hero, CyclingMode mode = CyclingMode.None, IReadOnlyList<UnitInfo>? circle = null)
    {
        Show();
        BeginCycle(mode, circle);
        UpdateView(hero);
    }

    /// <param name="what">a hero of the player, alone or with the slot that needs care, or a kind of hero</param>
    protected internal override void Open(object? what)
    {
        UnitInfo? hero = what is UnitData kind ? new(kind) : what as UnitInfo ?? (what as (UnitInfo Hero, EquipmentType)?)?.Hero;
        if (hero is { m_IsAvalable: true })
        {
            List<UnitInfo> squad = PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default);
            // For a hero outside the squad, the arrows go through all heroes in the order of the collection.
            Show(hero, CyclingMode.Army, squad.Contains(hero) ? squad : [.. squad, .. ArmyCollectionView.AtRest()]);
        }
        // A hero who was opened from a market or a calendar belongs to no list, so there are no arrows.
        else if (hero is not null) Show(hero);
        if (what is (UnitInfo, EquipmentType slot)) m_UnitView.SelectEquipmentSlot(slot);
    }

    /// <summary>The hero may have a new rank, ability or item from another dialog. If he is gone, <see cref="LeaveLost"/> replaces him.</summary>
    protected internal override void Renew()
    {
        if (m_Unit is not { } hero || IsLost) return;
        EquipmentItemCell? slot = SlotAtSmithy ?? (m_EquipmentView.Object.ActiveSelf ? m_UnitView.GetItemSlot(m_EquipmentView.SlotType) : null);
        bool wasAtSmithy = SlotAtSmithy is not null;
        SlotAtSmithy = null;
        m_UnitView.Renew(isItemBack: wasAtSmithy);
        if (slot is null)
        {
            SelectOrUpdateTab(Math.Max(0, m_ActiveTabIndex));
            return;
        }
        ShowItemsFor(slot);
        m_EquipmentView.UpdateView(hero);
        if (wasAtSmithy) m_UnitView.ShowGain();
    }

    public void UpdateView(UnitInfo hero)
    {
        EquipmentItemCell? slot = m_EquipmentView.Object.ActiveSelf ? m_UnitView.GetItemSlot(m_EquipmentView.SlotType) : null;
        m_Unit = hero;
        m_UnitView.UpdateInfo(hero, this);
        int tab = Math.Max(0, m_ActiveTabIndex);
        // The same tab, or list of items, is built anew for the new hero.
        Tabs.Select(-1);
        SelectTab(tab);
        if (slot is not null && hero.m_IsAvalable) ShowItemsFor(slot);
        if (hero.m_DbId is not null) UINotificationsManager.Instance.RemoveNewUnitNotification(hero);
    }

    public void SelectTab(int tabIndex)
    {
        if (tabIndex == Tabs.Selected) return;
        m_ActiveTabIndex = tabIndex;
        ShowEquipment(false);
        Tabs.Select(tabIndex);
        m_TabViews[tabIndex].UpdateView(m_Unit!);
    }

    void SelectOrUpdateTab(int tabIndex)
    {
        if (tabIndex == Tabs.Selected) m_TabViews[tabIndex].UpdateView(m_Unit!);
        else SelectTab(tabIndex);
    }

    public void HideEquipmentView() => SelectOrUpdateTab(Math.Max(0, m_ActiveTabIndex));

    void ShowEquipment(bool isShown)
    {
        m_EquipmentTab.Object.SetActive(isShown);
        m_EquipmentTab.SetSelected(isShown);
        if (isShown) return;
        m_EquipmentView.HideView();
        m_UnitView.HideCellFocus();
    }

    /// <summary>The items that fit the slot take the place of the tabs.</summary>
    [Listens(typeof(EquipmentItemCell), nameof(EquipmentItemCell.OnClickEvent))]
    public void ShowItemsFor(EquipmentItemCell cell)
    {
        cell.Select();
        Tabs.Select(-1);
        ShowEquipment(true);
        m_EquipmentTab.SetLocalizationKey(HeroEquipmentView.TitleOf(cell.SlotType));
        m_EquipmentView.Show(cell.SlotType, m_Unit!);
    }

    void OnClickInfo() => UIManager.Instance!.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Heroes);

    protected override void OnHide()
    {
        base.OnHide();
        EndCycle();
        ShowEquipment(false);
        SlotAtSmithy = null;
        m_ActiveTabIndex = -1;
        UINotificationsManager.Instance.ClearShownEquipmentNotifications();
    }
}

/// <summary>What one tab of the hero dialog shows.</summary>
public abstract class UnitInfoTabGroup : Behaviour
{
    public abstract void UpdateView(UnitInfo hero);
}
