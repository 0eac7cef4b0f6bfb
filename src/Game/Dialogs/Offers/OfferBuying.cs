namespace Tyrmoria.Game;

/// <summary>How offers are priced and bought, in the shop and where they open by themselves.</summary>
static class OfferBuying
{
    extension(PromoOfferInfo offer)
    {
        public Cost Price => offer.PriceType switch
        {
            PromoOfferPrice.Gold => Cost.Gold(offer.PriceAmount),
            PromoOfferPrice.Crystals => Cost.Gems(offer.PriceAmount),
            PromoOfferPrice.Material => Cost.Of(offer.PriceMaterialId, offer.PriceAmount),
            _ => Cost.Free,
        };
    }

    /// <summary>Gold and crystals stand at the top of the window; of anything else nobody would know how much he has.</summary>
    public static void ShowOwned(this Label label, Cost price)
    {
        label.SetActive(price.MaterialName is not null);
        label.Text = UIHelper.NameAndValue(Localization.Get("you_have"), UIHelper.FormatLongNumber(price.Owned));
    }

    /// <summary>Who can't pay is told so, and led to where gold and crystals come from.</summary>
    /// <param name="dialog">takes no input until the answer is there</param>
    /// <param name="over">nobody can buy it any more</param>
    public static void Buy(PromoOfferInfo offer, BaseDialog dialog, Action? over = null)
    {
        if (!offer.CanPurchase())
        {
            if (offer.PriceType == PromoOfferPrice.Gold) PlayerProfile.Instance.EnoughGold(offer.PriceAmount, redirectToShopOnFail: true);
            else if (offer.PriceType == PromoOfferPrice.Crystals) PlayerProfile.Instance.EnoughGems(offer.PriceAmount, redirectToShopOnFail: true);
            else Navigator.Current.Toast(MissingMaterial.Words(offer.PriceMaterialId));
            return;
        }
        SpendCrystalsDialog.Ask(offer.Price, Localization.Get(offer.Name), () => Purchase(offer, dialog, over), alsoForGold: true);
    }

    static void Purchase(PromoOfferInfo offer, BaseDialog dialog, Action? over)
    {
        dialog.Waiting.Hold();
        PromoOffersManager.Instance.PurchaseOffer(offer, bought =>
        {
            dialog.Waiting.End();
            if (bought is null) Navigator.Tell(offer.PriceType == PromoOfferPrice.Ad ? "ad_watch_fail" : "offer_gone");
            else UIManager.Instance?.GetDialog<RewardDialog>()?.Show(bought, RewardSource.Purchase);
            if (bought is null && PromoOffersManager.Instance.Available.Contains(offer)) return;
            over?.Invoke();
            // Also when it was too late: the others may be gone as well.
            PromoOffersManager.Instance.RefreshOffers(force: true);
        });
    }
}
