using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class ShopActions
{
    /// <summary>Gold and materials are known beforehand, so only the contents of a chest are told.</summary>
    [Answers("CASHBOX.BUY")]
    public static JsonObject Buy(ActionContext context)
    {
        ShopData lot = ShopDataStorage.Instance.GetById(context.Payload.Text("lot_id")) ?? throw RefusedException.NotUnderstood("the shop has no such thing");
        PlayerState player = context.Player;
        if (!lot.IsForSale(player.Campaign)) throw RefusedException.OutOfStep("this is not sold to the player");
        player.Purse.SpendCrystals(lot.PriceDiamonds);
        if (lot.ResourceType == ShopData.ResType.Gold) player.Purse.AddGold(lot.Quantity);
        else if (lot.ResourceType == ShopData.ResType.Material) player.Receive(MaterialsDataStorage.Instance.GetById(lot.MaterialId)!, lot.Quantity);
        else
        {
            Reward reward = new();
            LootRoll.Open(LootboxesDataStorage.Instance.GetById(lot.LootboxId)!, reward, context.Dice);
            return reward.Give(player);
        }
        return [];
    }
}
