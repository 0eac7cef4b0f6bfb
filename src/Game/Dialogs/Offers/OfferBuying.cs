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

    /// <summary>Shows how much the player has of a material that is the price. Gold and crystals are at the top of the window anyway.</summary>
    public static void ShowOwned(this Label label, Cost price)
    {
        label.SetActive(price.MaterialName is not null);
        label.Text = UIHelper.NameAndValue(Localization.Get("you_have"), UIHelper.FormatLongNumber(price.Owned));
    }

    /// <summary>A player who can't pay is told so, and led to more gold or crystals.</summary>
    /// <param name="dialog">locked until the reply</param>
    /// <param name="over">runs when the offer can't be bought any more</param>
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
            // Also if it was too late for this offer: others may be gone as well.
            PromoOffersManager.Instance.RefreshOffers(force: true);
        });
    }
}
