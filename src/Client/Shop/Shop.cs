namespace Tyrmoria.Client;

/// <summary>The shop sells for crystals, gives something away each day, and takes codes. Nothing in it costs real money.</summary>
public static class Shop
{
    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Pays at once, so that nothing can be spent twice. A player who has too few crystals is told so and led to where there are more.</summary>
    /// <param name="shown">called with the goods, which are booked already</param>
    public static bool TryBuy(ShopData lot, Action<PaymentResult> shown)
    {
        if (!Player.TrySpendGems(lot.PriceDiamonds, redirectToShopOnFail: true)) return false;
        if (lot.Reward is not { } known)
        {
            GameRequest.BuyCashboxLot(lot.Id, reply => Give(Helper.ParsePaymentResponse(reply), shown));
            return true;
        }
        GameRequest.BuyCashboxLot(lot.Id);
        Give(PaymentResult.Of(known), shown);
        return true;
    }

    /// <param name="shown">called with the deal's goods, which are booked already, or with null when the reply was empty</param>
    public static void TakeDeal(DealsData deal, Action<PaymentResult?> shown) => GameRequest.DealsBuyLot(deal.Id, reply =>
    {
        if (reply.Count == 0)
        {
            shown(null);
            return;
        }
        Player.DealPurchasedUpdateInfo(deal.Id, reply);
        Give(Helper.ParsePaymentResponse(reply), shown);
    });

    /// <param name="shown">called with the reward, which is booked already</param>
    /// <param name="refused">called with the term of the reason</param>
    public static void Redeem(string code, Action<PaymentResult> shown, Action<string> refused) =>
        GameRequest.PromocodeGetReward(code, reply =>
        {
            PlayerProfile.Instance.TakeTitles(reply);
            Give(Helper.ParsePaymentResponse(reply.Get<JsonObject>("reward") ?? []), shown);
        }, error =>
        {
            string? reason = error.m_ServerErrorCode switch
            {
                ErrorCode.NobodyKnowsCode or ErrorCode.NoSuchCode => "promocode_not_exists",
                ErrorCode.CodeIsUsed => "promocode_is_used",
                >= ErrorCode.CodeComesLater and <= ErrorCode.LastCodeNotNow => "promocode_not_available",
                _ => null,
            };
            if (reason is not null) refused(reason);
            return reason is not null;
        });

    static void Give(PaymentResult given, Action<PaymentResult> shown)
    {
        Helper.AddPaymentResultToProfile(given);
        shown(given);
    }
}
