namespace Tyrmoria.Game;

/// <summary>The items that fit one slot of the hero, two in a row: first those in the inventory, then those that other heroes wear.</summary>
public sealed partial class HeroEquipmentView : Behaviour
{
    const int ItemsInRow = 2;

    [FromLayout] BetterItemView m_Better = null!;
    [FromLayout] EmptyNote m_EmptyText = null!;
    [FromLayout] RecyclingList m_Scroller = null!;

    UnitInfo? m_UnitInfo;
    List<EquipmentPlayerItem> m_ScrollData = [];
    EquipmentType m_ActiveEquipmentType = EquipmentType.Unknown, m_ShownType = EquipmentType.Unknown;

    public EquipmentType SlotType => m_ActiveEquipmentType;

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
        bool isSame = (hero, m_ActiveEquipmentType) == (m_UnitInfo, m_ShownType);
        (m_UnitInfo, m_ShownType) = (hero, m_ActiveEquipmentType);
        m_ScrollData = PlayerProfile.Instance.Inventory.GetEquipmentForUnit(m_ActiveEquipmentType, hero);
        m_ScrollData.Sort(static (x, y) => x.IsEquipped().CompareTo(y.IsEquipped()) is not 0 and var worn ? worn : Inventory.CompareItems(x, y));
        m_Better.Show(hero, m_ActiveEquipmentType);
        m_EmptyText.SetActive(m_ScrollData.Count == 0);
        if (isSame) m_Scroller.StayFor(ShowList);
        else ShowList();

        void ShowList() =>
            m_Scroller.ShowGrid<ScrollEquipmentItem, EquipmentPlayerItem>(m_ScrollData, (cell, item) => cell.UpdateInfo(item, hero), ItemsInRow);
    }

    /// <summary>At a higher level the same items give more power.</summary>
    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnLevelChanged))]
    void OnLevelChanged(UnitInfo hero)
    {
        if (hero == m_UnitInfo) m_Better.Show(hero, m_ActiveEquipmentType);
    }

    public void HideView()
    {
        m_ActiveEquipmentType = EquipmentType.Unknown;
        Object.SetActive(false);
    }

    /// <summary>For lessons: scrolls to the item and returns its cell.</summary>
    internal SceneObject? Find(string itemId)
    {
        int index = m_ScrollData.FindIndex(item => item.m_Id == itemId);
        return Object.ActiveInTree ? m_Scroller.Reveal(index, ItemsInRow) : null;
    }
}

/// <summary>
/// The best improvement for one slot, done with one press: a better item to put on, or else the worn item to enhance. It
/// always stands at the same place, so that the player can equip the whole hero by pressing the same button again and again.
/// </summary>
public sealed class BetterItemView : Behaviour
{
    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_GainText = null!;
    [FromLayout] Widget m_PutOnButton = null!;
    [FromLayout] Widget m_SmithyButton = null!;

    EquipmentPlayerItem? m_Item;

    public void Show(UnitInfo hero, EquipmentType slot)
    {
        (EquipmentPlayerItem Item, float Gain)? better = HeroOutfit.FindBetter(hero, slot) ?? HeroOutfit.FindAtRest(hero, slot);
        m_Item = better?.Item ?? (hero.GetEquippedItem(slot) is { } worn && worn.CanEnhanceNow() ? worn : null);
        // A lesson shows the longer way, on which the player reads about an item before putting it on.
        Object.SetActive(m_Item is not null && !TutorialManager.Instance.IsActive());
        if (m_Item is null) return;
        m_PutOnButton.SetActive(better is not null);
        m_SmithyButton.SetActive(better is null);
        // If another hero wears the better item, it is taken from him: the cell shows who that is.
        m_ItemCell.SetupEquipmentCell(m_Item, needShowHero: better is not null);
        m_NameText.Text = Localization.Get(m_Item.m_Data!.Name ?? "");
        m_GainText.Text = better is null ? $"{Localization.Get("equipment_worn")} · {ScrollEquipmentItem.ValueOf(m_Item)}"
            : HeroInfoView.ShownGain(hero, better.Value.Gain) is >= 1 and var power
                ? Localization.Format("equipment_power_gain", UIHelper.FormatLongNumber(power)) : ScrollEquipmentItem.ValueOf(m_Item);
    }

    void OnClickEquip() => ItemExploring.Equip(m_Item!);
    void OnClickEnhance() => ItemExploring.Enhance(m_Item!);
}

/// <summary>One item that the hero could wear.</summary>
public sealed partial class ScrollEquipmentItem : Behaviour
{
    /// <summary>In a small window only so many values can be read below a long name. A press tells them all.</summary>
    const int MostInSmallWindow = 3;

    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label[] m_ValueTexts = null!;
    [FromLayout] RedPoint m_EquipNotification = null!;

    UnitInfo? m_CurrentHero;

    public EquipmentPlayerItem? Item { get; private set; }

    static UINotificationsManager News => UINotificationsManager.Instance;

    public void UpdateInfo(EquipmentPlayerItem item, UnitInfo hero)
    {
        (Item, m_CurrentHero) = (item, hero);
        m_ItemCell.SetupEquipmentCell(item, needShowHero: true);
        m_NameText.Text = Localization.Get(item.m_Data!.Name ?? "");
        for (int i = 0; i < m_ValueTexts.Length; i++) m_ValueTexts[i].Text = item.Attributes.ElementAtOrDefault(i) is { } one ? ValueOf(item, one) : "";
        ShowValues();
        News.MarkEquipmentAsShown(item.m_Id!);
        ShowMark();
    }

    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void ShowValues()
    {
        int most = Interface.IsSmall ? MostInSmallWindow : m_ValueTexts.Length;
        for (int i = 0; i < m_ValueTexts.Length; i++) m_ValueTexts[i].SetActive(i < most && m_ValueTexts[i].Text.Length > 0);
    }

    /// <summary>The item's main attribute with its value.</summary>
    public static string ValueOf(EquipmentPlayerItem item) => item.Attributes is [var main, ..] ? ValueOf(item, main) : "";

    static string ValueOf(EquipmentPlayerItem item, EquipmentAttribute one) =>
        $"{Localization.Get(UIHelper.GetAttributeLocaleKey(one.Type))} +{item.GetAttributeValueString(one.Type, one.Kind)}";

    void ShowMark() => m_EquipNotification.Object.SetActive(News.IsNewEquipment(Item!.m_Id!));

    void OnClick()
    {
        if (Item is null) return;
        News.RemoveNewEquipmentNotification(Item.m_Id!);
        ShowMark();
        ItemExploring.Compare(m_CurrentHero!, Item);
    }
}
