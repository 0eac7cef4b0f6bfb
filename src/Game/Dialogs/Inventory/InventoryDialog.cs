namespace Tyrmoria.Game;

/// <summary>Everything that the player has and no hero wears, four in a row, beside the details of the chosen item.</summary>
[ScreenName("Inventory")]
public sealed partial class InventoryDialog : BaseDialog, IListDelegate
{
    public enum ViewMode { Materials, Equipments }
    public enum MaterialsTabs { All, Cons, Souls }

    /// <summary>Each tab but the first is a slot.</summary>
    public enum EquipmentsTabs { All, Head, Hands, Body, Legs, Weapon, Amulet }

    const int m_NumberOfItemsInRow = 4, EmptyRows = 2;

    [FromLayout] RecyclingList m_Scroll = null!;
    [FromLayout] LayoutTemplate m_CellTemplate = null!;
    [FromLayout] DialogTab[] m_ViewModeTabs = null!;
    [FromLayout] Widget[] m_TabsContainers = null!;
    [FromLayout] InventoryFilter[] m_MaterialsTabs = null!;
    [FromLayout] InventoryFilter[] m_EquipmentsTabs = null!;
    [FromLayout] InventoryItemPreview m_Preview = null!;
    [FromLayout] RedPoint m_MaterialsNotification = null!;
    [FromLayout] Button m_ButtonGrind = null!;

    ViewMode m_CurrentViewMode;
    int m_CurrentTabIndex, m_CurrentItemIndex;
    List<IInventoryItem> m_ScrollData = [];
    IInventoryItem? m_CurrentItem;
    float m_RowHeight;
    Action m_UpdateCurrentView = null!;

    TabViews Tabs => field ??= new(m_ViewModeTabs, m_TabsContainers, ToggleViewMode);

    static Inventory Bag => PlayerProfile.Instance.Inventory;

    protected override void OnCreated() => m_UpdateCurrentView = UpdateCurrentView;

    /// <param name="what">a <see cref="ViewMode"/>; anything else opens the materials</param>
    protected internal override void Open(object? what)
    {
        Show(what as ViewMode? ?? ViewMode.Materials);
        if (what == NextDeed.Called) ShowReadySoul();
    }

    /// <summary>Selects the souls of a new hero whom the player can call now.</summary>
    void ShowReadySoul()
    {
        if (Souls.SomebodyNew()?.SoulData?.Id is not { } soul) return;
        OnClickTopTab((int)MaterialsTabs.Souls);
        int index = m_ScrollData.FindIndex(item => item is MaterialPlayerItem stack && stack.m_Data.Id == soul);
        if (index < 0) return;
        Choose(index);
        m_Scroll.JumpTo(index / m_NumberOfItemsInRow);
    }

    public void Show(ViewMode mode)
    {
        m_CurrentViewMode = mode;
        Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_ButtonGrind.SetActive(Navigator.Current.CanOpen("Campaign"));
        ToggleViewMode((int)m_CurrentViewMode);
        UpdateMaterialsNotification();
    }

    protected internal override void Renew() => UpdateCurrentView();

    protected override void OnHide()
    {
        base.OnHide();
        m_CurrentViewMode = ViewMode.Materials;
    }

    public void ToggleViewMode(int modeIndex)
    {
        m_CurrentViewMode = (ViewMode)modeIndex;
        Tabs.Select(modeIndex);
        OnClickTopTab(0);
    }

    public void OnClickTopTab(int tabIndex)
    {
        m_CurrentTabIndex = tabIndex;
        FillList();
        m_Scroll.Reload();
        Choose(0);
    }

    [Listens(typeof(UINotificationsSouls), nameof(UINotificationsSouls.OnSoulsNotificationUpdated))]
    void UpdateMaterialsNotification() => m_MaterialsNotification.Object.SetActive(UINotificationsManager.Instance.HasNewSoulsNotification());

    void OnClickGrind() => Navigator.Current.Open("Campaign");
}
