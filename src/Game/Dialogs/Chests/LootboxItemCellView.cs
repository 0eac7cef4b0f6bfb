namespace Tyrmoria.Game;

/// <summary>One of the things that were in a chest. A press tells what it is.</summary>
public sealed class LootboxItemCellView : BehaviourOn<Widget>
{
    [FromLayout] PlayerItemCell m_ItemCell = null!;

    LootboxContentItemInfo? m_Item;

    public void UpdateView(LootboxContentItemInfo item)
    {
        m_Item = item;
        m_ItemCell.SetupLootboxContentItem(item);
        if (item.m_IsRare) m_ItemCell.ItemCell.UpdateCellFx(ItemQuality.Legendary);
    }

    void OnClick()
    {
        if (Object.GetInParents<LootboxOpenDialog>()?.TryTakeClick() == true) return;
        if (m_Item?.m_Type != LootboxContentItemInfo.Type.Equipment) m_ItemCell.ItemCell.Tell();
        else if (EquipmentDataStorage.Instance.GetById(m_Item.m_Id) is { } kind)
            UIManager.Instance?.GetDialog<ReceiveItemDialog>()?.ShowLootboxOpenResult(kind);
    }
}
