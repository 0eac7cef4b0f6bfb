using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class CastleChestActions
{
    /// <summary>The clocks of client and server may differ by this much.</summary>
    static readonly TimeSpan s_Leeway = TimeSpan.FromSeconds(30);

    /// <summary>
    /// Opens a chest when its time has come, or earlier for crystals. The client tells how many it has taken: the price falls with each minute, and the call
    /// may arrive some minutes later.
    /// </summary>
    [Answers("LOOTBOXES.OPEN")]
    public static JsonObject Open(ActionContext context)
    {
        CastleChestsState castle = context.Player.CastleChests;
        castle.GoOn(context.Now);
        CastleChest chest = Find(context);
        int paid = context.Payload.Int("crystals", 0, Price(chest.Data.OpenTime));
        if (paid < Price(chest.TimeToOpen(context.Now) - s_Leeway)) throw RefusedException.OutOfStep("the chest opens later");
        if (paid > 0) context.Player.Purse.SpendCrystals(paid);
        castle.Chests.Remove(chest);
        castle.GoOn(context.Now, hasChanged: true);
        Reward reward = new();
        LootRoll.Open(chest.Data, reward, context.Dice);
        return new JsonObject { ["reward"] = reward.Give(context.Player) };
    }

    static int Price(TimeSpan left) => FormulaHelper.CalculateInstantOpenPrice(left, GameData.Instance.Global);

    static CastleChest Find(ActionContext context)
    {
        string id = context.Payload.Text("id");
        return context.Player.CastleChests.Chests.Find(chest => chest.Id == id) ?? throw RefusedException.OutOfStep("there is no such chest in the castle");
    }
}
