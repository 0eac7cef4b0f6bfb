using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class DealActions
{
    [Answers("DEALS.BUY")]
    public static JsonObject Take(ActionContext context)
    {
        DealsData deal = DealsDataStorage.Instance.GetById(context.Payload.Text("deal_id")) ?? throw RefusedException.NotUnderstood("there is no such deal");
        DealsState deals = context.Player.Deals;
        // A gift that was taken just before midnight counts for that day, even when the call arrives later. The new day's gift can still be taken.
        DateTime day = context.PressedAt;
        if (!deals.IsOffered(deal, context.Player, day)) day = context.Now.AddDays(-1);
        if (!deals.IsOffered(deal, context.Player, day)) throw RefusedException.OutOfStep("this deal is not offered today");
        Uses taken = deals.Of(deal.Id);
        if (taken.Since(deal.Category.TimerId, day) >= deal.MaxPurchases) throw RefusedException.OutOfStep("this deal is taken already");
        taken.Add(deal.Category.TimerId, day);

        Reward reward = new() { Gold = deal.Gold, Crystals = deal.Crystals };
        if (LootsDataStorage.Instance.GetById(deal.LootId) is { } loot) LootRoll.Add(loot, reward, isRare: false, context.Dice);
        JsonObject reply = reward.Give(context.Player);
        (reply["count"], reply["updated_at"]) = (taken.Count, Wire.Time(taken.Last));
        return reply;
    }
}
