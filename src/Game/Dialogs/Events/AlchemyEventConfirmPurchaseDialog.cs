namespace Tyrmoria.Game;

/// <summary>Spices for crystals. It stays open for more.</summary>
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
