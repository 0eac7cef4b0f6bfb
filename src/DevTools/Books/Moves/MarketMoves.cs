namespace Tyrmoria.DevTools;

/// <summary>Both markets: goods are bought and renewed, and ore is sold.</summary>
sealed class MarketMoves : Moves
{
    static MarketManager Market => MarketManager.Instance;

    public override void Load()
    {
        Market.TryUpdateAssortment(MarketViewMode.Default);
        Market.TryUpdateAssortment(MarketViewMode.Soul);
    }

    public override void CatchUp()
    {
        for (MarketViewMode mode = 0; mode < MarketViewMode.Count; mode++)
            if (Market.GetAssortment(mode) is null) Market.TryUpdateAssortment(mode);
    }

    public override IEnumerable<object> Books => [Market];

    public bool BuyAtMarket(Random dice)
    {
        CatchUp();
        MarketViewMode mode = (MarketViewMode)dice.Next((int)MarketViewMode.Count);
        if (Market.GetAssortment(mode)?[dice.Next(10)] is not { IsPurchased: false } lot || !Market.CanPurchase(lot, false)) return false;
        Session.Current.Wait(done => Market.TryBuy(mode, lot, _ => done()));
        return true;
    }

    [Often(2)]
    public bool RenewGoods(Random dice)
    {
        bool isSent = Market.TryRenew((MarketViewMode)dice.Next((int)MarketViewMode.Count));
        if (isSent) Session.Current.Settle();
        return isSent;
    }

    [Often(3)]
    public bool SellOre(Random dice) => OreSale.TrySell();
}
