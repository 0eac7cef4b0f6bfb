namespace Tyrmoria.DevTools;

/// <summary>Offers are bought, waiting chests are opened, and errands are done.</summary>
sealed class OfferMoves : Moves
{
    static PromoOffersManager Offers => PromoOffersManager.Instance;

    public override void Load()
    {
        AdOffersConfig.Instance.Init(SourceFile.ParseWithIds("ad_offers.json"));
        AdOffersManager.Instance.Load();
        Offers.RefreshOffers(force: true);
    }

    public override IEnumerable<object> Books => [AdsManager.Instance];

    [Often(3)]
    public bool BuyOffer(Random dice)
    {
        Offers.RefreshOffers(force: false);
        Session.Current.Settle();
        PromoOfferInfo[] offers = [.. Offers.Available.Where(static offer => offer.CanPurchase())];
        if (offers.Length == 0) return false;
        Session.Current.Wait(done => Offers.PurchaseOffer(offers[dice.Next(offers.Length)], _ => done()));
        return true;
    }

    [Often(3)]
    public bool OpenWaitingChest(Random dice)
    {
        if (AdsManager.Instance.AdRewardInfos.FirstOrDefault(static chest => chest.IsAdAvailable()) is not { } chest) return false;
        Session.Current.Wait(done => AdsManager.Instance.ShowChestAd(chest.Data.m_LootboxId!, _ => done()));
        return true;
    }

    [Often(3)]
    public bool DoErrand(Random dice)
    {
        AdOffersManager.Instance.Refresh();
        bool isAsking = false, isDone = false;
        if (!AdOffersManager.Instance.Offers.Any(offer => AdOffersManager.Instance.TryTakeStep(offer, () => isAsking = true, _ => isDone = true))) return false;
        if (isAsking) Session.Current.Until(() => isDone);
        return true;
    }
}
