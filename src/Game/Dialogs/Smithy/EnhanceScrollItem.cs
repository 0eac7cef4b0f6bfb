using System.Collections;

namespace Tyrmoria.Game;

/// <summary>Something that an item can be fed. Of dust there is more for as long as it is held.</summary>
public sealed class EnhanceScrollItem : BehaviourOn<Widget>, IPointerDownHandler, IPointerUpHandler
{
    const float UntilRepeated = 0.5f, Slowest = 0.12f, Fastest = 0.01f, Faster = 0.9f;

    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Widget m_Glow = null!;
    [FromLayout] Button m_MinusButton = null!;

    EquipmentEnhanceView m_View = null!;
    Routine? m_Repeat;

    public IInventoryItem? Item { get; private set; }

    protected override void OnDisabled() => m_Repeat?.Stop();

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

    public void OnPointerDown(PointerEvent pointer)
    {
        m_Repeat?.Stop();
        if (Item is MaterialPlayerItem) m_Repeat = StartRoutine(AddMore());
    }

    public void OnPointerUp(PointerEvent pointer) => m_Repeat?.Stop();

    IEnumerator AddMore()
    {
        m_View.Choose(Item!);
        yield return Wait.SteadySeconds(UntilRepeated);
        for (float pause = Slowest; Item is not null; pause = MathF.Max(Fastest, pause * Faster))
        {
            m_View.Choose(Item);
            yield return Wait.SteadySeconds(pause);
        }
    }
}
