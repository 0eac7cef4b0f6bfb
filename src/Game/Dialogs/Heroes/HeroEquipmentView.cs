namespace Tyrmoria.Game;

/// <summary>The items that fit one place of the hero, three in a row: first those in the bags, then those that others wear.</summary>
public sealed class HeroEquipmentView : Behaviour
{
    const int ItemsInRow = 3;

    [FromLayout] EmptyNote m_EmptyText = null!;
    [FromLayout] RecyclingList m_Scroller = null!;

    UnitInfo? m_UnitInfo;
    List<EquipmentPlayerItem> m_ScrollData = [];
    EquipmentType m_ActiveEquipmentType = EquipmentType.Unknown;

    public static string TitleOf(EquipmentType type) => $"hero_equipment_{type.ToString().ToLowerInvariant()}_title";

    public void Show(EquipmentType type, UnitInfo hero)
    {
        if (type == m_ActiveEquipmentType && hero == m_UnitInfo) return;
        m_ActiveEquipmentType = type;
        Object.SetActive(true);
        UpdateView(hero);
    }

    public void UpdateView(UnitInfo hero)
    {
        m_UnitInfo = hero;
        m_ScrollData = PlayerProfile.Instance.Inventory.GetEquipmentForUnit(m_ActiveEquipmentType, hero);
        m_ScrollData.Sort(static (x, y) => x.IsEquipped().CompareTo(y.IsEquipped()) is not 0 and var worn ? worn : Inventory.CompareItems(x, y));
        m_EmptyText.SetActive(m_ScrollData.Count == 0);
        m_Scroller.ShowGrid<ScrollEquipmentItem, EquipmentPlayerItem>(m_ScrollData, (cell, item) => cell.UpdateInfo(item, hero), ItemsInRow);
    }

    public void HideView()
    {
        m_ActiveEquipmentType = EquipmentType.Unknown;
        Object.SetActive(false);
    }

    /// <summary>For lessons: scrolls to the item and gives its cell.</summary>
    internal SceneObject? Find(string itemId)
    {
        int index = m_ScrollData.FindIndex(item => item.m_Id == itemId);
        return Object.ActiveInTree ? m_Scroller.Reveal(index, ItemsInRow) : null;
    }
}

/// <summary>One item that the hero could wear.</summary>
public sealed class ScrollEquipmentItem : Behaviour
{
    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_ValueText = null!;
    [FromLayout] RedPoint m_EquipNotification = null!;

    UnitInfo? m_CurrentHero;

    public EquipmentPlayerItem? Item { get; private set; }

    static UINotificationsManager News => UINotificationsManager.Instance;

    public void UpdateInfo(EquipmentPlayerItem item, UnitInfo hero)
    {
        (Item, m_CurrentHero) = (item, hero);
        m_ItemCell.SetupEquipmentCell(item, needShowHero: true);
        m_NameText.Text = Localization.Get(item.m_Data!.Name ?? "");
        m_ValueText.Text = item.Attributes is [var main, ..]
            ? $"{Localization.Get(UIHelper.GetAttributeLocaleKey(main.Type))} +{item.GetAttributeValueString(main.Type, main.Kind)}" : "";
        News.MarkEquipmentAsShown(item.m_Id!);
        ShowMark();
    }

    void ShowMark() => m_EquipNotification.Object.SetActive(News.IsNewEquipment(Item!.m_Id!));

    void OnClick()
    {
        if (Item is null) return;
        News.RemoveNewEquipmentNotification(Item.m_Id!);
        ShowMark();
        ItemExploring.Open(m_CurrentHero!.GetEquippedItem(Item.m_Data!.Type), Item);
    }
}
