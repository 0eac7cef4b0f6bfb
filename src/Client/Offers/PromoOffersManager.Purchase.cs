namespace Tyrmoria.Client;

public sealed partial class PromoOffersManager
{
    /// <summary>The error codes for an offer that isn't available any more.</summary>
    static readonly int[] s_Gone = [ErrorCode.OfferIsGone, .. ErrorCode.NoOffer];

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <param name="shown">called with the goods, which are booked already, or with null when the offer wasn't available any more</param>
    public void PurchaseOffer(PromoOfferInfo offer, Action<PaymentResult?> shown)
    {
        if (offer.PriceType == PromoOfferPrice.Ad) AdsManager.Instance.ShowPromoOfferAd(offer, Take, IsGone);
        else if (offer.PriceType is PromoOfferPrice.Gold or PromoOfferPrice.Crystals or PromoOfferPrice.Material)
            GameRequest.OfferBuy(offer.m_GameDataId, offer.m_VrekName, Take, error =>
            {
                bool isGone = IsGone(error);
                if (isGone) shown(null);
                return isGone;
            });
        else shown(null);

        bool IsGone(Error error)
        {
            bool isGone = s_Gone.Contains(error.m_ServerErrorCode);
            if (isGone) Forget(offer);
            return isGone;
        }

        void Take(JsonObject? reply)
        {
            if (reply is null)
            {
                shown(null);
                return;
            }
            PaymentResult bought = Helper.ParsePaymentResponse(reply.Get<JsonObject>("reward") ?? reply);
            Helper.AddPaymentResultToProfile(bought);
            Pay(offer);
            Forget(offer);
            shown(bought);
        }
    }

    /// <summary>The server has taken the price already. If the player has less than that here, all of it is taken.</summary>
    static void Pay(PromoOfferInfo offer)
    {
        if (offer.PriceType == PromoOfferPrice.Gold) Player.TrySpendGold(Math.Min(offer.PriceAmount, Player.Gold));
        else if (offer.PriceType == PromoOfferPrice.Crystals) Player.TrySpendGems(Math.Min(offer.PriceAmount, Player.Gems));
        else if (offer.PriceType == PromoOfferPrice.Material)
            Player.Inventory.RemoveMaterial(offer.PriceMaterialId, Math.Min(offer.PriceAmount, Player.Inventory.GetMaterialsAmount(offer.PriceMaterialId)));
    }

    void Forget(PromoOfferInfo offer) => m_Offers.RemoveAll(known => known.m_InstanceId == offer.m_InstanceId);
}
