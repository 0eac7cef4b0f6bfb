namespace Tyrmoria.Game;

public sealed class InventoryRowCellView : ListCell
{
    [FromLayout] InventoryItemCell[] m_InventoryCells = null!;

    public void InitRow(IInventoryItem? item, int index, int itemIndex) => m_InventoryCells[index].UpdateInfo(item, itemIndex);

    /// <param name="item">the selected item</param>
    public void UpdateCells(IInventoryItem? item)
    {
        foreach (InventoryItemCell cell in m_InventoryCells) cell.UpdateGlow(item);
    }
}

/// <summary>One place in the player's inventory. It updates itself when its item changes.</summary>
public sealed partial class InventoryItemCell : Behaviour
{
    public static DialogEvent<(IInventoryItem Item, int Index)> OnClickEvent { get; } = new();

    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] RedPoint m_NotificationPoint = null!;

    IInventoryItem? m_Item;

    public int ItemIndex { get; private set; }

    public void UpdateInfo(IInventoryItem? item, int itemIndex)
    {
        (m_Item, ItemIndex) = (item, itemIndex);
        if (item is EquipmentPlayerItem equipment) m_ItemCell.SetupEquipmentCell(equipment, needShowHero: false);
        else m_ItemCell.SetupMaterialCell(item as MaterialPlayerItem);
        UpdateNewSoulNotification();
    }

    /// <param name="item">the selected item</param>
    public void UpdateGlow(IInventoryItem? item) => m_ItemCell.ItemCell.Border.Chosen = item is not null && item == m_Item;

    [Listens(typeof(EquipmentPlayerItem), nameof(EquipmentPlayerItem.OnItemStateChanged))]
    void UpdateEnhancedItemView(EquipmentPlayerItem item)
    {
        if (m_Item is EquipmentPlayerItem own && own.m_Id == item.m_Id) m_ItemCell.SetupEquipmentCell(item, needShowHero: false);
    }

    [Listens(typeof(MaterialPlayerItem), nameof(MaterialPlayerItem.OnAmountChanged))]
    void UpdateNewSoulNotification(MaterialPlayerItem item)
    {
        if (item == m_Item) UpdateNewSoulNotification();
    }

    /// <summary>Souls that were shown are no news any more. The mark stays for as long as they are enough to call their hero.</summary>
    void UpdateNewSoulNotification()
    {
        MaterialPlayerItem? souls = m_Item is MaterialPlayerItem { m_Data.MaterialType: MaterialType.Soul } stack ? stack : null;
        if (souls is not null) UINotificationsManager.Instance.RemoveNewSoulsNotification(souls.m_Data.Id);
        m_NotificationPoint.Object.SetActive(souls is not null && Souls.AreEnough(souls));
    }

    void OnClick()
    {
        if (m_Item is null) Navigator.Tell("inventory_empty_cell_hint");
        else OnClickEvent.Raise(this, (m_Item, ItemIndex));
    }
}
