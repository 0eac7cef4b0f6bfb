namespace Tyrmoria.Game;

/// <summary>The market offers gold for all the ore that the player has brought.</summary>
public sealed class SellOreDialog : BaseDialog
{
    [FromLayout] Price m_TotalProfitAmountText = null!;
    [FromLayout] BaseItemCell[] m_Ores = null!;

    protected override void OnShow()
    {
        base.OnShow();
        foreach ((int place, BaseItemCell cell) in m_Ores.Index())
        {
            MaterialData? ore = MaterialsDataStorage.Instance.m_Ores.ElementAtOrDefault(place);
            int amount = PlayerProfile.Instance.Inventory.GetMaterialsAmount(ore?.Id);
            cell.SetupItemContent(null, ore?.Id, amount, withShadow: amount == 0);
        }
        (m_TotalProfitAmountText.Icon, m_TotalProfitAmountText.Text) = ("i_gold", UIHelper.FormatLongNumber(OreSale.Total));
    }

    void SellOre()
    {
        OreSale.TrySell();
        Hide();
    }
}
