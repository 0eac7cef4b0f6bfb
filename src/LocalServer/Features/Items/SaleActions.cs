/*
 * Answers requests to sell equipment or materials for gold: each handler checks the request, takes
 * the goods from the player and then adds the price to the purse.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class SaleActions
{
    [Answers("EQUIP.SELL")]
    public static JsonObject SellItem(ActionContext context)
    {
        ItemState item = context.Item("equip_id");
        // A worn item is refused, and so is one without equipment data, which also supplies the
        // price.
        if (item.HeroId is not null || EquipmentDataStorage.Instance.GetById(item.EquipmentId) is not { } data || !data.CanSell())
            throw RefusedException.OutOfStep("the item is not for sale");
        context.Player.Items.Equipment.Remove(item.Id);
        context.Player.Purse.AddGold(data.SellPrice);
        return [];
    }

    /// <summary>Materials are sold only in whole batches.</summary>
    [Answers("MATERIALS.SELL")]
    public static JsonObject SellMaterial(ActionContext context)
    {
        MaterialData material = MaterialsDataStorage.Instance.GetById(context.Payload.Text("material_id"))
            ?? throw RefusedException.NotUnderstood("there is no such material");
        int amount = context.Payload.Int("amount", 1, int.MaxValue);
        // With a SellAmount of 10, an amount of 25 is refused, while 30 passes and is priced below
        // as 3 batches, not 30 pieces.
        if (!material.CanSell() || amount % material.SellAmount != 0) throw RefusedException.OutOfStep("the material is not sold like this");
        context.Player.Purse.SpendMaterial(material, amount);
        context.Player.Purse.AddGold(material.GetSellValue(amount / material.SellAmount));
        return [];
    }
}
