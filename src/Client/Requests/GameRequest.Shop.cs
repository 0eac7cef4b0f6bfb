namespace Tyrmoria.Client;

/// <summary>Markets, buildings, the mine, deals, offers and watched videos.</summary>
public static partial class GameRequest
{
    /// <param name="force">new goods, for a price</param>
    public static void MarketGetAssortment(bool force, OnReply done) => SendAction(force ? "MARKET.REFRESH" : "MARKET.LOTS", null, done);
    /// <param name="id">the id of the goods that the player saw there, if the server has told it</param>
    public static void MarketBuyLot(int slot, bool adWatched, OnReply done, OnError? failed = null, string? id = null) =>
        SendAction("MARKET.BUY", CreateMarketBuyLotPayload(slot, adWatched, id), done, failed);
    public static void MarketSellOre() => SendAction("MARKET.SELL.ORE");
    public static void SoulMarketGetAssortment(bool force, OnReply done) =>
        SendAction(force ? "SOUL.MARKET.REFRESH" : "SOUL.MARKET.LOTS", null, done);
    public static void SoulMarketBuyLot(int slot, bool adWatched, OnReply done, OnError? failed = null, string? id = null) =>
        SendAction("SOUL.MARKET.BUY", CreateMarketBuyLotPayload(slot, adWatched, id), done, failed);

    public static void RepairBaseBuilding(BaseBuildingType buildingType) =>
        SendAction("BASE.REPAIR", CreateRepairBaseBuildingPayload(buildingType));
    public static void MineUpgrade(OnReply done) => SendAction("MINE.UPGRADE", null, done);
    public static void MineGetReward(OnReply done) => SendAction("MINE.REWARD", null, done);

    public static void BuyCashboxLot(string lotId, OnReply? done = null) => SendAction("CASHBOX.BUY", new() { ["lot_id"] = lotId }, done);
    public static void DealsBuyLot(string dealId, OnReply done) => SendAction("DEALS.BUY", new() { ["deal_id"] = dealId, ["time"] = Now }, done);
    public static void OfferFetch(OnReply done, OnError failed) => SendAction("OFFER.FETCH", null, done, failed);
    public static void OfferBuy(string offerId, string vrekName, OnReply done, OnError failed) =>
        SendAction("OFFER.BUY", new() { ["offer_id"] = offerId, ["vrek_name"] = vrekName }, done, failed);

    public static void GetChestAdWatchedReward(string lootboxId, OnReply done, OnError failed) =>
        SendAction("AD.VIDEO.WATCHED", new() { ["lootbox_id"] = lootboxId }, done, failed);
    public static void AdUnconditionalReward(string lootboxId, OnReply done, OnError failed) =>
        SendAction("AD.UNCONDITIONAL.REWARD", new() { ["lootbox_id"] = lootboxId }, done, failed);

    static JsonObject CreateMarketBuyLotPayload(int slot, bool adWatched, string? id)
    {
        JsonObject payload = new() { ["slot"] = slot };
        if (id is not null) payload["id"] = id;
        if (adWatched) payload["iWatchedAd"] = "swear";
        return payload;
    }

    static JsonObject CreateRepairBaseBuildingPayload(BaseBuildingType buildingType) => new() { ["building"] = buildingType.ToString() };
}
