/*
 * Offers the player's equipment in a grid and hands the tapped item to the callback given to Show;
 * each cell reports its own item back through Choose.
 */
namespace Tyrmoria.Game;

/// <summary>Everything that the smith could work on; what heroes wear stands first.</summary>
public sealed class SmithyItemsDialog : BaseDialog
{
    const int ItemsInRow = 6;

    [FromLayout] RecyclingList m_List = null!;

    Action<EquipmentPlayerItem>? m_Chosen;

    /// <summary>
    /// OrderByDescending is a stable sort, so worn items move to the front while both groups keep
    /// the order that the inventory gave them.
    /// </summary>
    public static List<EquipmentPlayerItem> Items =>
        [.. PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: true).OrderByDescending(static item => item.IsEquipped())];

    public void Show(EquipmentPlayerItem current, Action<EquipmentPlayerItem> chosen)
    {
        m_Chosen = chosen;
        Show();
        m_List.ShowGrid<SmithyItemCell, EquipmentPlayerItem>(Items, (cell, item) => cell.Show(item, item == current, Choose), ItemsInRow);
    }

    void Choose(EquipmentPlayerItem item)
    {
        // The dialog hides first, so a callback that opens another dialog does so after this one
        // was told to close.
        Hide();
        m_Chosen?.Invoke(item);
    }
}

public sealed class SmithyItemCell : Behaviour
{
    [FromLayout] PlayerItemCell m_ItemCell = null!;

    EquipmentPlayerItem? m_Item;
    Action<EquipmentPlayerItem>? m_Chosen;

    public void Show(EquipmentPlayerItem item, bool isCurrent, Action<EquipmentPlayerItem> chosen)
    {
        (m_Item, m_Chosen) = (item, chosen);
        m_ItemCell.SetupEquipmentCell(item, needShowHero: true);
        m_ItemCell.ItemCell.Border.Chosen = isCurrent;
    }

    void OnClick() => m_Chosen?.Invoke(m_Item!);
}
