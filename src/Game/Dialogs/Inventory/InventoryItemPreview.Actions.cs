namespace Tyrmoria.Game;

public sealed partial class InventoryItemPreview
{
    const string MageTower = "MageTower";

    void OnActionButton()
    {
        if (m_ItemInfo is EquipmentPlayerItem item) Navigator.Current.Open(ItemExploring.Smithy, item);
        else if (m_ItemInfo is not MaterialPlayerItem stack) return;
        else if (stack.m_Data.MaterialType == MaterialType.SoulStone) Navigator.Current.Open(MageTower, stack.m_Data.Id);
        else if (stack.m_Data.MaterialType == MaterialType.Soul) SoulCall.Call(stack, UIManager.Instance!.GetDialog<InventoryDialog>()!);
    }

    void OnButtonSell()
    {
        if (m_ItemInfo is not null) UIManager.Instance!.GetDialog<SellItemDialog>()?.Show(m_ItemInfo);
    }
}
