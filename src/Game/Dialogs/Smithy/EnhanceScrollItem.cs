namespace Tyrmoria.Game;

/// <summary>An item or a material that can be used up to enhance another item. While a material is held, more and more of it is added.</summary>
public sealed class EnhanceScrollItem : BehaviourOn<Widget>
{
    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Widget m_Glow = null!;
    [FromLayout] Button m_MinusButton = null!;

    EquipmentEnhanceView m_View = null!;

    public IInventoryItem? Item { get; private set; }

    /// <summary>Ever faster, because the player may have thousands of one dust.</summary>
    protected override void OnCreated() => Repeater.Of(Home).Pause = Repeater.EverFaster(0.5f, 0.12f, 0.01f);

    public void SetItem(IInventoryItem item, EquipmentEnhanceView view)
    {
        (Item, m_View) = (item, view);
        if (item is EquipmentPlayerItem equipment) m_ItemCell.SetupEquipmentCell(equipment, needShowHero: true);
        else m_ItemCell.SetupMaterialCell(item as MaterialPlayerItem);
        UpdateSelection();
    }

    public void UpdateSelection()
    {
        if (Item is null) return;
        int chosen = m_View.SelectedItems.GetValueOrDefault(Item);
        MaterialPlayerItem? stack = Item as MaterialPlayerItem;
        m_Glow.SetActive(chosen > 0);
        m_MinusButton.SetActive(chosen > 0 && stack is not null);
        m_ItemCell.ItemCell.IsPicked = chosen > 0 && chosen == (stack?.Amount ?? 1);
        if (stack is not null) m_ItemCell.ItemCell.SetChosenAmount(chosen, stack.Amount);
    }

    void OnClickItem()
    {
        if (Item is EquipmentPlayerItem) m_View.Choose(Item);
    }

    void OnClickMinus()
    {
        if (Item is not null) m_View.RemoveOne(Item);
    }

    void OnHold()
    {
        if (Item is MaterialPlayerItem) m_View.Choose(Item);
    }
}
