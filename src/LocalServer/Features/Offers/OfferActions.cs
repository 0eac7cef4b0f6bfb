using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class OfferActions
{
    /// <summary>For so long after the player has first heard of an offer, it may open by itself.</summary>
    static readonly TimeSpan s_News = TimeSpan.FromMinutes(15);

    [Answers("OFFER.FETCH")]
    public static JsonObject List(ActionContext context) => new()
    {
        ["offers"] = Wire.List(context.Player.Offers.Open(context.Player, context.Now), open => Tell(open.Offer, open.Visit, context.Now)),
    };

    static JsonObject Tell(Offer offer, OfferVisit visit, DateTime now)
    {
        JsonObject line = offer.Line;
        (int kind, LootItemMaterialData? price) = Price(offer);
        bool mayOpen = line.Has("push");
        return new JsonObject
        {
            ["db_id"] = offer.Name, ["vrekName"] = offer.Name, ["end"] = Wire.Time(visit.End),
            ["name"] = $"offer_{offer.Name}", ["description"] = $"offer_{offer.Name}_text",
            ["value"] = line.Number("value"), ["gold"] = (int)line.Number("gold", 0), ["icon"] = line.Text("icon"), ["priority"] = (int)line.Number("priority"),
            ["stars"] = (int)line.Number("stars", 0), ["force_show"] = mayOpen && now - visit.Since < s_News, ["login_show"] = mayOpen && visit.Since == now,
            ["slots"] = Wire.List(offer.Loots(visit).Index(),
                static loot => new JsonObject { ["slot"] = loot.Index, ["loot_id"] = RewardWords.Loot(loot.Item).Id }),
            ["price"] = new JsonObject { ["type"] = kind, ["material_id"] = price?.m_MaterialId, ["amount"] = price?.m_Quantity ?? 0 },
        };
    }

    /// <summary>The price is written like a reward of one thing. An offer without a price is a gift.</summary>
    static (int Kind, LootItemMaterialData? Price) Price(Offer offer)
    {
        const int Gold = 1, Crystals = 2, Gift = 3, Material = 4;
        if (!offer.Line.Has("price")) return (Gift, null);
        LootItemMaterialData price = RewardWords.Loot(offer.Line.Text("price")).m_Materials.Single();
        return (MaterialsDataStorage.Instance.GetById(price.m_MaterialId)!.Receipt switch { Receipt.Gold => Gold, Receipt.Crystals => Crystals, _ => Material },
            price);
    }

    [Answers("OFFER.BUY")]
    public static JsonObject Buy(ActionContext context)
    {
        PlayerState player = context.Player;
        string name = context.Payload.Text("offer_id");
        (Offer? offer, OfferVisit? visit) = player.Offers.Open(player, context.Now).FirstOrDefault(open => open.Offer.Name == name);
        if (offer is null) throw new RefusedException(ErrorCode.OfferIsGone, "this offer is not open to the player");
        if (Price(offer).Price is { } price) player.Purse.Spend(MaterialsDataStorage.Instance.GetById(price.m_MaterialId)!, price.m_Quantity);
        visit.IsBought = true;

        Reward reward = new() { Gold = (int)offer.Line.Number("gold", 0) };
        foreach (string words in offer.Loots(visit)) reward.Add(words, context.Dice);
        return reward.Give(player);
    }
}
