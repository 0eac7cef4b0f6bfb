namespace Tyrmoria.Client;

/// <summary>
/// Rewards that cost a moment instead of money. This game plays no videos: it claims the rewards at once, and the server decides. Only one claim runs at a
/// time.
/// </summary>
public sealed class AdsManager : GameManagerSingleton<AdsManager>, IGameManager
{
    /// <summary>Raised when a claim begins and when it is over, whatever the result. A build that plays videos is silent in between.</summary>
    public static event Action? OnBeforeStartAdWatch, OnAdWatched;

    public bool IsClaiming { get; private set; }

    /// <summary>The waiting chests, in the order of the balance.</summary>
    public AdRewardInfo[] AdRewardInfos { get; private set; } = [];

    /// <summary>Some servers don't send these chests: then all of them are ready.</summary>
    public void Init(JsonObject profile)
    {
        AdRewardInfos = [.. GameData.Instance.Global.AdsRewards.Select(static data => new AdRewardInfo(data))];
        if (profile.ContainsKey("ad_lootboxes")) profile.ReadEach("ad_lootboxes", chest => Find(chest.Get<string>("lootbox_id"))?.UpdateAdRewardInfo(chest));
    }

    public void Reset() => (AdRewardInfos, IsClaiming) = ([], false);

    public bool IsChestAdAvailable() => AdRewardInfos.Any(static chest => chest.IsAdAvailable());

    AdRewardInfo? Find(string? lootboxId) => Array.Find(AdRewardInfos, chest => chest.Data.m_LootboxId == lootboxId);

    /// <param name="shown">called with the reward, which is booked already, or with null when the chest stays closed</param>
    public void ShowChestAd(string lootboxId, Action<PaymentResult?> shown) => Claim(reply => shown(Book(reply)), finish =>
    {
        if (Find(lootboxId) is not { } chest)
        {
            finish(null);
            return;
        }
        GameRequest.GetChestAdWatchedReward(lootboxId, reply =>
        {
            Update(chest, reply);
            finish(reply);
        }, error =>
        {
            // Without a reply the call is repeated, and the caller goes on waiting.
            if (error.MayPass) return false;
            bool isEarly = error.m_ServerErrorCode == ErrorCode.ChestWaits;
            if (isEarly) Update(chest, error.m_RequestResponse);
            finish(null);
            return isEarly;
        });
    });

    static void Update(AdRewardInfo chest, JsonObject? reply)
    {
        if (reply?.Get<JsonObject>("lootbox") is { } told) chest.UpdateAdRewardInfo(told);
    }

    /// <summary>Null also for a reply that only counts the claim.</summary>
    static PaymentResult? Book(JsonObject? reply)
    {
        if (reply?.Get<JsonObject>("reward") is not { } reward) return null;
        PaymentResult given = Helper.ParsePaymentResponse(reward);
        Helper.AddPaymentResultToProfile(given);
        return given;
    }

    /// <summary>Claims a gift of the market.</summary>
    /// <param name="taken">called with the reply, or with null</param>
    /// <param name="isGone">whether a refusal only means that the gift isn't there any more</param>
    public void ShowMarketAd(MarketLotItem gift, Action<JsonObject?> taken, Func<Error, bool> isGone) => Claim(taken, finish =>
        GameRequest.MarketBuyLot(gift.m_SlotNum, adWatched: true, finish.Invoke, error =>
        {
            bool isLate = isGone(error);
            if (isLate) finish(null);
            return isLate;
        }, gift.m_Id));

    /// <summary>Claims an offer that is a gift.</summary>
    /// <param name="taken">called with the reply, or with null</param>
    /// <param name="isGone">whether a refusal only means that the player came too late</param>
    public void ShowPromoOfferAd(PromoOfferInfo offer, Action<JsonObject?> taken, Func<Error, bool> isGone) => Claim(taken, finish =>
        GameRequest.OfferBuy(offer.m_GameDataId, offer.m_VrekName, finish.Invoke, error =>
        {
            bool isLate = isGone(error);
            if (isLate || !error.MayPass) finish(null);
            return isLate;
        }));

    /// <summary>Claims the additional reward of a victory whose reply had a token.</summary>
    public void ShowMissionWinVideo(string battleAdToken, Action<JsonObject?> taken) =>
        Claim(taken, finish => GameRequest.GetMissionAdWatchedReward(battleAdToken, finish.Invoke));

    /// <summary>The callback may begin the next claim at once.</summary>
    void Claim(Action<JsonObject?> taken, Action<Action<JsonObject?>> ask)
    {
        if (IsClaiming)
        {
            taken(null);
            return;
        }
        IsClaiming = true;
        OnBeforeStartAdWatch.RaiseSafely();
        ask(reply =>
        {
            IsClaiming = false;
            taken(reply);
            OnAdWatched.RaiseSafely();
        });
    }
}
