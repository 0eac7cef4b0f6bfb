using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class ShopActions
{
    /// <summary>The client already knows the gold and materials that it buys, so the reply tells only the contents of a chest.</summary>
    [Answers("CASHBOX.BUY")]
    public static JsonObject Buy(ActionContext context)
    {
        ShopData lot = ShopDataStorage.Instance.GetById(context.Payload.Text("lot_id")) ?? throw RefusedException.NotUnderstood("the shop has no such thing");
        PlayerState player = context.Player;
        if (!lot.IsForSale(player.Campaign)) throw RefusedException.OutOfStep("this is not sold to the player");
        player.Purse.SpendCrystals(lot.PriceDiamonds);
        if (lot.Reward is var (material, amount))
        {
            player.Receive(material, amount);
            return [];
        }
        Reward reward = new();
        LootRoll.Open(LootboxesDataStorage.Instance.GetById(lot.LootboxId)!, reward, context.Dice);
        return reward.Give(player);
    }
}
