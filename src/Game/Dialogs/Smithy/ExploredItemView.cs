namespace Tyrmoria.Game;

/// <summary>The details of an item, and the buttons with which its owner can use it.</summary>
public sealed class ExploredItemView : Behaviour
{
    [FromLayout] Label m_Caption = null!;
    [FromLayout] PlayerItemCell m_EquipmentCell = null!;
    [FromLayout] Label m_ItemName = null!;
    [FromLayout] Label m_ItemType = null!;
    [FromLayout] AttributesView m_ItemAttributes = null!;
    [FromLayout] EquipmentSetInfoView m_ItemSetInfo = null!;
    [FromLayout] ScrollView m_InfoScroll = null!;
    [FromLayout] Widget m_Buttons = null!;
    [FromLayout] Button m_EnhanceButton = null!;
    [FromLayout] Button m_UnequipButton = null!;
    [FromLayout] Button m_EquipButton = null!;

    EquipmentPlayerItem? m_Item;

    /// <summary>Whether this view shows the worn item; the other one shows the item that could replace it. Lessons point at one button of each.</summary>
    internal bool IsWorn
    {
        set
        {
            if (value) m_EnhanceButton.Tutorial = "item.enhance";
            m_UnequipButton.SetActive(value);
            m_EquipButton.SetActive(!value);
        }
    }

    /// <param name="caption">the key of a title that tells two items apart; null for a single one</param>
    /// <param name="dressed">the hero who could wear it</param>
    public void SetupItemView(EquipmentPlayerItem? item, EquipmentPlayerItem? itemToCompare, bool exploringOtherPlayerItems, string? caption = null,
        UnitInfo? dressed = null)
    {
        Object.SetActive(item is not null);
        m_Item = item;
        if (item?.m_Data is not { } data) return;
        m_Buttons.SetActive(!exploringOtherPlayerItems);
        m_Caption.SetActive(caption is not null);
        m_Caption.Text = caption is null ? "" : Localization.Get(caption);
        m_ItemName.Text = Localization.Get(data.Name ?? "");
        m_ItemType.Text = Localization.Get(item.GetItemTypeString());
        m_ItemType.Tone = ItemTones.Of(data.Quality);
        m_ItemAttributes.SetItemAttributes(item, itemToCompare);
        ShowSet(item, dressed);
        m_InfoScroll.ScrollPosition = 0;
        ShowWearer(item, dressed);
        m_EquipmentCell.SetupEquipmentCell(item, needShowHero: !exploringOtherPlayerItems);
    }

    /// <summary>If another hero wears the item, the button names him, because he would lose it.</summary>
    void ShowWearer(EquipmentPlayerItem item, UnitInfo? dressed)
    {
        string? wearer = m_EquipButton.ActiveSelf ? PlayerProfile.Instance.GetHero(item.HeroOwner)?.GetName() : null;
        bool isSwap = dressed?.GetEquippedItem(item.m_Data!.Type) is not null;
        m_EquipButton.Text = wearer is null ? Localization.Get("btn_put_on") : Localization.Format(isSwap ? "btn_swap_with" : "btn_take_from", wearer);
        m_EquipButton.Style = wearer is null ? ButtonStyle.Go : isSwap ? ButtonStyle.Pay : ButtonStyle.Danger;
        // The name of the item's wearer needs the room of this button.
        m_EnhanceButton.SetActive(wearer is null);
    }

    void ShowSet(EquipmentPlayerItem item, UnitInfo? dressed)
    {
        EquipmentSetData? set = item.IsOfSet() ? EquipmentSetsDataStorage.Instance.GetById(item.m_EquipmentSet) : null;
        m_ItemSetInfo.Object.SetActive(set is not null);
        if (set is null) return;
        if (dressed is not null || item.IsEquipped()) m_ItemSetInfo.SetBonusInfoWithProgress(item, dressed);
        else m_ItemSetInfo.SetBonusInfo(set);
    }

    void OnClickEquip() => Decide(ItemExploring.Equip);
    void OnClickUnequip() => Decide(ItemExploring.Unequip);
    void OnClickEnhance() => Decide(ItemExploring.Enhance);

    void Decide(Action<EquipmentPlayerItem> act)
    {
        if (m_Item is not { } item) return;
        UIManager.Instance?.GetDialog<EquipmentExploreDialog>()?.Hide();
        act(item);
    }
}
