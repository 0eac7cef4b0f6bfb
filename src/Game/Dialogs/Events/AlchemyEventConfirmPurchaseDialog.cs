namespace Tyrmoria.Game;

/// <summary>Spices for crystals. It stays open for more.</summary>
public sealed class AlchemyEventConfirmPurchaseDialog : BaseDialog
{
    [FromLayout] AlchemyPurchaseReagentItem m_CommonItem = null!;
    [FromLayout] AlchemyPurchaseReagentItem m_LegendaryItem = null!;

    public void Show(AlchemyEventInfo info)
    {
        AlchemyEventCase[] recipes = info.GetData().Cases;
        foreach ((int index, AlchemyPurchaseReagentItem item) in new[] { m_CommonItem, m_LegendaryItem }.Index())
        {
            item.Object.SetActive(index < recipes.Length);
            if (index < recipes.Length) item.SetupItem(this, recipes[index], info);
        }
        Show();
    }
}
