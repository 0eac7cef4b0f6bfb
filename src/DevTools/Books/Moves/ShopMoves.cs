namespace Tyrmoria.DevTools;

/// <summary>The shop: things are bought, gifts of the day are taken, codes are tried.</summary>
sealed class ShopMoves : Moves
{
    /// <summary>The codes that haven't worked yet. One of them never will.</summary>
    readonly List<string> m_Codes = ["supperatseven", " TwoLeftBoots ", "THIRTYHATS", "EVERYBODYSITS", "NOBODYKNOWS"];

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Looking at a deal resets it, if it was taken yesterday.</summary>
    public override void CatchUp()
    {
        foreach (DealsData deal in DealsDataStorage.Instance.Records) Player.GetDealsLeft(deal);
    }

    [Often(4)]
    public bool BuyInShop(Random dice)
    {
        ShopData[] lots = [.. ShopDataStorage.Instance.Records.Where(static lot => lot.IsForSale(Player) && Player.EnoughGems(lot.PriceDiamonds))];
        if (lots.Length == 0) return false;
        Session.Current.Wait(done => Shop.TryBuy(lots[dice.Next(lots.Length)], _ => done()));
        return true;
    }

    public bool TakeGift(Random dice)
    {
        if (Player.FreeDailyDeals.FirstOrDefault(static deal => Player.GetDealsLeft(deal) > 0) is not { } deal) return false;
        Session.Current.Wait(done => Shop.TakeDeal(deal, _ => done()));
        return true;
    }

    [Often(1)]
    public bool TryCode(Random dice)
    {
        string code = m_Codes[dice.Next(m_Codes.Count)];
        Session.Current.Wait(done => Shop.Redeem(code, _ => { m_Codes.Remove(code); done(); }, _ => done()));
        return true;
    }
}
