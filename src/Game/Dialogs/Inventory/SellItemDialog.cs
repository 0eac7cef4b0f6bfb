namespace Tyrmoria.Game;

/// <summary>Asks how many, and names the price, before something is sold.</summary>
public sealed class SellItemDialog : BaseDialog
{
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Label m_ItemName = null!;
    [FromLayout] Label m_OwnedText = null!;
    [FromLayout] Price m_SellValueText = null!;
    [FromLayout] Widget m_ConfirmText = null!;
    [FromLayout] AmountSlider m_SliderGroup = null!;

    IInventoryItem? m_CurrentItem;

    public void Show(IInventoryItem item)
    {
        Show();
        m_CurrentItem = item;
        MaterialPlayerItem? stack = item as MaterialPlayerItem;
        m_SliderGroup.Object.SetActive(stack is not null);
        m_ConfirmText.SetActive(stack is null);
        m_OwnedText.Text = stack is null ? "" : UIHelper.NameAndValue(Localization.Get("you_have"), UIHelper.FormatLongNumber(stack.Amount));
        if (stack is not null)
        {
            m_ItemCell.SetupItemContent(null, stack.m_Data.Id, stack.Amount);
            m_ItemName.Text = stack.GetName();
            m_SliderGroup.Show(stack.m_Data.SellAmount, stack.Amount,
                _ => ShowValue(stack.m_Data.GetSellValue(Batches(stack))), stack.m_Data.SellAmount, outOf: stack.Amount);
        }
        else if (item is EquipmentPlayerItem { m_Data: { } data })
        {
            m_ItemCell.SetupItemContent(data.Id, null, 0);
            m_ItemName.Text = Localization.Get(data.Name ?? "");
            ShowValue(data.SellPrice);
        }
    }

    int Batches(MaterialPlayerItem stack) => m_SliderGroup.Value / stack.m_Data.SellAmount;

    void ShowValue(int gold) => m_SellValueText.Text = UIHelper.FormatLongNumber(gold);

    void OnClickSell()
    {
        if (m_CurrentItem is MaterialPlayerItem stack) Sales.TrySell(stack, Batches(stack));
        else if (m_CurrentItem is EquipmentPlayerItem item) Sales.TrySell(item);
        m_CurrentItem = null;
        Hide();
    }
}
