using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>One hero, owned or to be looked at: the hero itself with its items, and tabs with what it can do.</summary>
public sealed class HeroInfoDialog : BaseDialog
{
    public enum TabType { Skills = 0, Attributes = 1, History = 2 }
    public enum CyclingMode { None = 0, Army = 1, Collection = 2 }

    [FromLayout] DialogTextTab[] m_Tabs = null!;
    [FromLayout] UnitInfoTabGroup[] m_TabViews = null!;
    [FromLayout] HeroInfoView m_UnitView = null!;
    [FromLayout] HeroEquipmentView m_EquipmentView = null!;
    [FromLayout] DialogTextTab m_EquipmentTab = null!;
    [FromLayout] RoundButton m_ButtonArrowLeft = null!;
    [FromLayout] RoundButton m_ButtonArrowRight = null!;

    readonly List<HeroModel> m_UnitsCircleList = [];
    HeroModel? m_Unit;
    CyclingMode m_CyclingMode;
    int m_ActiveTabIndex = -1;

    public HeroInfoView UnitView => m_UnitView;

    public void Show(HeroModel hero, CyclingMode mode = CyclingMode.None, IReadOnlyList<HeroModel>? circle = null)
    {
        Show();
        m_CyclingMode = mode;
        m_UnitsCircleList.Clear();
        if (circle is not null && mode == CyclingMode.Army) m_UnitsCircleList.AddRange(circle);
        m_ButtonArrowLeft.SetActive(mode != CyclingMode.None);
        m_ButtonArrowRight.SetActive(mode != CyclingMode.None);
        UpdateView(hero);
    }

    protected override void OnEnabled() => EquipmentItemCell.OnClickEvent += OnClickEquipmentSlot;
    protected override void OnDisabled() => EquipmentItemCell.OnClickEvent -= OnClickEquipmentSlot;

    public void UpdateView(HeroModel hero)
    {
        m_Unit = hero;
        m_UnitView.UpdateInfo(hero);
        int tab = Math.Max(0, m_ActiveTabIndex);
        // The same tab is built anew for the new hero.
        m_ActiveTabIndex = -1;
        SelectTab(tab);
    }

    public void SelectTab(int tabIndex)
    {
        if (tabIndex == m_ActiveTabIndex && m_TabViews[tabIndex].Object.ActiveSelf) return;
        m_ActiveTabIndex = tabIndex;
        ShowEquipment(false);
        for (int i = 0; i < m_Tabs.Length; i++)
        {
            m_Tabs[i].SetSelected(i == tabIndex);
            m_TabViews[i].Object.SetActive(i == tabIndex);
        }
        m_TabViews[tabIndex].UpdateView(m_Unit!);
    }

    void SelectOrUpdateTab(int tabIndex)
    {
        if (tabIndex == m_ActiveTabIndex && m_TabViews[tabIndex].Object.ActiveSelf) m_TabViews[tabIndex].UpdateView(m_Unit!);
        else SelectTab(tabIndex);
    }

    public void HideEquipmentView() => SelectTab(m_ActiveTabIndex);

    void ShowEquipment(bool isShown)
    {
        m_EquipmentTab.Object.SetActive(isShown);
        m_EquipmentTab.SetSelected(isShown);
        if (isShown) return;
        m_EquipmentView.HideView();
        m_UnitView.HideCellFocus();
    }

    /// <summary>The items that fit the slot take the place of the tabs.</summary>
    void OnClickEquipmentSlot(EquipmentItemCell cell)
    {
        for (int i = 0; i < m_Tabs.Length; i++)
        {
            m_Tabs[i].SetSelected(false);
            m_TabViews[i].Object.SetActive(false);
        }
        ShowEquipment(true);
        m_EquipmentTab.SetLocalizationKey(HeroEquipmentView.TitleOf(cell.SlotType));
        m_EquipmentView.Show(cell.SlotType, m_Unit!);
    }

    void OnClickLeft() => Cycle(-1);
    void OnClickRight() => Cycle(1);

    void Cycle(int step)
    {
        if (m_UnitsCircleList.Count == 0 || m_Unit is null) return;
        int next = m_UnitsCircleList.IndexOf(m_Unit) + step;
        UpdateView(next < 0 ? m_UnitsCircleList[^1] : m_UnitsCircleList[next % m_UnitsCircleList.Count]);
    }

    void OnClickInfo() { }

    protected override void OnHide()
    {
        base.OnHide();
        m_UnitsCircleList.Clear();
        m_ActiveTabIndex = -1;
        m_CyclingMode = CyclingMode.None;
    }
}

/// <summary>What one tab of the hero dialog shows.</summary>
public abstract class UnitInfoTabGroup : Behaviour
{
    public abstract void UpdateView(HeroModel hero);
}
