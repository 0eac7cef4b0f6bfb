namespace Tyrmoria.Game;

/// <summary>Sells the spices of the recipes for crystals. It stays open after a purchase.</summary>
public sealed class AlchemyEventConfirmPurchaseDialog : BaseDialog
{
    [FromLayout] AlchemyPurchaseReagentItem m_CommonItem = null!;
    [FromLayout] AlchemyPurchaseReagentItem m_LegendaryItem = null!;

    public void Show(AlchemyEventInfo info)
    {
        new[] { m_CommonItem, m_LegendaryItem }.Show(info.GetData().Cases, (item, recipe) => item.SetupItem(this, recipe, info));
        Show();
    }
}
