namespace Tyrmoria.Game;

/// <summary>All that an offer holds: up to three things in one line, more of them in two, with the longer one below.</summary>
public sealed class OfferGoods : Behaviour
{
    const int OneLineLotItemsCap = 3;

    [FromLayout] Widget[] m_Lines = null!;
    [FromLayout] LayoutTemplate m_ItemTemplate = null!;

    public void Show(PromoOfferInfo offer)
    {
        List<Action<StockItem>> goods = [];
        if (offer.Gold > 0) goods.Add(item => item.SetCurrencyInfo(offer.Gold, isGold: true));
        if (offer.Crystals > 0) goods.Add(item => item.SetCurrencyInfo(offer.Crystals, isGold: false));
        foreach (string loot in offer.Loots) goods.Add(item => item.SetInfo(loot));
        int first = goods.Count <= OneLineLotItemsCap ? goods.Count : goods.Count / 2;
        Fill(m_Lines[0], goods[..first]);
        Fill(m_Lines[1], goods[first..]);
    }

    void Fill(Widget line, List<Action<StockItem>> goods)
    {
        line.SetActive(goods.Count > 0);
        while (line.Children.Count < goods.Count) m_ItemTemplate.Create<StockItem>(line);
        for (int i = 0; i < line.Children.Count; i++)
        {
            line.Children[i].SetActive(i < goods.Count);
            if (i < goods.Count) goods[i](line.Children[i].Get<StockItem>()!);
        }
    }
}
