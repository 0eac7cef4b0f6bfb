namespace Tyrmoria.Client;

/// <summary>
/// Rewards that cost a moment instead of money. This game plays no videos: it claims them at once, and the server decides. Only one
/// claim runs at a time.
/// </summary>
public sealed class AdsManager : GameManagerSingleton<AdsManager>, IGameManager
{
    /// <summary>A claim begins, and is over, whatever came of it. Whoever plays a video is silent in between.</summary>
    public static event Action? OnBeforeStartAdWatch, OnAdWatched;

    public bool IsClaiming { get; private set; }

    /// <summary>The waiting chests, in the order of the balance.</summary>
    public AdRewardInfo[] AdRewardInfos { get; private set; } = [];

    /// <summary>A server may know nothing of them: then all of them are ready.</summary>
    public void Init(JsonObject profile)
    {
        AdRewardInfos = [.. GameData.Instance.Global.AdsRewards.Select(static data => new AdRewardInfo(data))];
        if (profile.ContainsKey("ad_lootboxes")) profile.ReadEach("ad_lootboxes", chest => Find(chest.Get<string>("lootbox_id"))?.UpdateAdRewardInfo(chest));
    }

    public void Reset() => (AdRewardInfos, IsClaiming) = ([], false);

    public bool IsChestAdAvailable() => AdRewardInfos.Any(static chest => chest.IsAdAvailable());

    AdRewardInfo? Find(string? lootboxId) => Array.Find(AdRewardInfos, chest => chest.Data.m_LootboxId == lootboxId);

    /// <param name="shown">gets what is booked already, or nothing when the chest stays closed</param>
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
            // Without an answer the call is repeated, and whoever waits goes on waiting.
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

    /// <summary>None also for an answer that only counts.</summary>
    static PaymentResult? Book(JsonObject? reply)
    {
        if (reply?.Get<JsonObject>("reward") is not { } reward) return null;
        PaymentResult given = Helper.ParsePaymentResponse(reward);
        Helper.AddPaymentResultToProfile(given);
        return given;
    }

    /// <summary>A gift of the market.</summary>
    /// <param name="taken">gets the reply, or nothing</param>
    /// <param name="isGone">whether a refusal only says that it doesn't lie there any more</param>
    public void ShowMarketAd(MarketLotItem gift, Action<JsonObject?> taken, Func<Error, bool> isGone) => Claim(taken, finish =>
        GameRequest.MarketBuyLot(gift.m_SlotNum, adWatched: true, finish.Invoke, error =>
        {
            bool isLate = isGone(error);
            if (isLate) finish(null);
            return isLate;
        }, gift.m_Id));

    /// <summary>An offer that is a gift.</summary>
    /// <param name="taken">gets the reply, or nothing</param>
    /// <param name="isGone">whether a refusal only says that somebody came too late</param>
    public void ShowPromoOfferAd(PromoOfferInfo offer, Action<JsonObject?> taken, Func<Error, bool> isGone) => Claim(taken, finish =>
        GameRequest.OfferBuy(offer.m_GameDataId, offer.m_VrekName, finish.Invoke, error =>
        {
            bool isLate = isGone(error);
            if (isLate || !error.MayPass) finish(null);
            return isLate;
        }));

    /// <summary>A little more for a victory that came with a token.</summary>
    public void ShowMissionWinVideo(string battleAdToken, Action<JsonObject?> taken) =>
        Claim(taken, finish => GameRequest.GetMissionAdWatchedReward(battleAdToken, finish.Invoke));

    /// <summary>Whoever is told may begin the next claim at once.</summary>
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
