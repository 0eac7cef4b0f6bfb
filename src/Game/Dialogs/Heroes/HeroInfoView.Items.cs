namespace Tyrmoria.Game;

/// <summary>The hero's items. A change applies at once and is then sent to the server.</summary>
public sealed partial class HeroInfoView
{
    [FromLayout] EquipmentItemCell[] m_EquipmentSlots = null!;

    /// <summary>The slot that was pressed last. Pressed again, it opens the details of its item.</summary>
    EquipmentItemCell? m_EquipmentItemCellFocus;

    void ShowItems()
    {
        foreach (EquipmentItemCell slot in m_EquipmentSlots)
        {
            slot.SetInteractable(m_UnitInfo!.m_IsAvalable);
            slot.UpdateInfo(m_UnitInfo, animated: false);
        }
        ShowOutfit();
    }

    public EquipmentItemCell? GetItemSlot(EquipmentType type) => Array.Find(m_EquipmentSlots, slot => slot.SlotType == type);

    public void SelectEquipmentSlot(EquipmentType type) => GetItemSlot(type)?.OnClick();

    public void HideCellFocus()
    {
        foreach (EquipmentItemCell slot in m_EquipmentSlots) slot.Deselect();
    }

    [Listens(typeof(EquipmentItemCell), nameof(EquipmentItemCell.OnClickEvent))]
    void OnClickEquipmentSlot(EquipmentItemCell cell)
    {
        if (cell.Item is { } worn && (cell == m_EquipmentItemCellFocus || HasNoChoice(cell))) ItemExploring.Tell(worn);
        m_EquipmentItemCellFocus = cell;
    }

    /// <summary>Whether the list of other items would be useless: no other item fits, or a lesson is about the worn one.</summary>
    bool HasNoChoice(EquipmentItemCell cell) =>
        TutorialManager.Instance.IsActive() || PlayerProfile.Instance.Inventory.GetEquipmentForUnit(cell.SlotType, m_UnitInfo!).Count == 0;

    [Listens(typeof(ItemExploring), nameof(ItemExploring.OnEquip))]
    public void OnEquipItem(EquipmentPlayerItem item)
    {
        if (m_UnitInfo is not { } hero || GetItemSlot(item.m_Data!.Type) is not { } slot) return;
        RememberPower();
        HeroOutfit.Equip(hero, item);
        // Other items may be the best for the other slots now.
        ShowItems();
        slot.UpdateInfo(hero, animated: true);
        ShowChange();
        DressOn(hero, slot);
    }

    /// <summary>
    /// After an item was put on, opens the next slot that can be improved: first those for which the inventory has something
    /// better, empty ones before the others, then those for which a hero who doesn't fight wears something better.
    /// </summary>
    void DressOn(UnitInfo hero, EquipmentItemCell done)
    {
        if (TutorialManager.Instance.IsActive()) return;
        EquipmentItemCell? next = m_EquipmentSlots.Where(slot => slot != done && HeroOutfit.FindBetter(hero, slot.SlotType) is not null)
                .MinBy(static slot => slot.Item is not null)
            ?? Array.Find(m_EquipmentSlots, slot => slot != done && HeroOutfit.FindAtRest(hero, slot.SlotType) is not null);
        if (next is null) return;
        m_EquipmentItemCellFocus = next;
        m_Dialog.ShowItemsFor(next);
    }

    [Listens(typeof(ItemExploring), nameof(ItemExploring.OnUnequip))]
    public void OnUnequipItem(EquipmentPlayerItem item)
    {
        if (m_UnitInfo is not { } hero) return;
        RememberPower();
        HeroOutfit.Unequip(hero, item.m_Data!.Type);
        ShowItems();
        ShowChange();
    }

    [Listens(typeof(ItemExploring), nameof(ItemExploring.OnEnhance))]
    public void OnEnhaceItem(EquipmentPlayerItem item)
    {
        RememberPower();
        m_Dialog.HideEquipmentView();
        m_Dialog.SlotAtSmithy = GetItemSlot(item.m_Data!.Type);
        Navigator.Current.Open(ItemExploring.Smithy, item);
    }

    void ShowChange()
    {
        UpdateUnitParams();
        ShowGain();
        m_Dialog.HideEquipmentView();
    }

    void RememberPower() => m_PowerBefore = m_UnitInfo is { } hero ? Math.Round(hero.GetPower()) : null;

    /// <summary>Animates the power, beside which the gain of the last change is shown.</summary>
    public void ShowGain() => Leap(m_PowerText);

    /// <summary>Updates all slots and the power, whichever item has changed: it gives other values, and other items may be possible to enhance now.</summary>
    [Listens(typeof(EquipmentPlayerItem), nameof(EquipmentPlayerItem.OnItemStateChanged))]
    void OnItemEnhanced()
    {
        if (m_UnitInfo is not { } hero) return;
        foreach (EquipmentItemCell slot in m_EquipmentSlots) slot.UpdateInfo(hero, animated: false);
        UpdatePowerText();
    }
}
