using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>When the Errand Board gave its last chest.</summary>
[StoredAs("errands")]
public sealed class ErrandsState : PlayerPart
{
    public DateTime LastChest { get; set; }
}

partial class PlayerState { public ErrandsState Errands => Part<ErrandsState>(); }

/// <summary>
/// The client counts the steps. The server only knows the time: since the last chest, enough of it must have passed for all the steps that the next chest
/// costs.
/// </summary>
static class ErrandActions
{
    /// <summary>The clocks of client and server may differ by this much.</summary>
    static readonly TimeSpan s_Leeway = TimeSpan.FromSeconds(5);

    static readonly Lazy<(TimeSpan Step, Dictionary<string, int> Prices)> s_Board = new(static () =>
    {
        JsonObject board = SourceFile.ParseWithIds("ad_offers.json");
        return (TimeSpan.FromSeconds(board.Number("step_seconds")),
            board.List("slots").SelectMany(static slot => slot.Record().List("offers")).Select(static offer => offer.Record())
                .GroupBy(static offer => offer.Text("lootbox_id"))
                .ToDictionary(static offers => offers.Key, static offers => offers.Min(static offer => (int)offer.Number("price"))));
    });

    [Answers("AD.UNCONDITIONAL.REWARD")]
    public static JsonObject Claim(ActionContext context)
    {
        string id = context.Payload.Text("lootbox_id");
        (TimeSpan step, Dictionary<string, int> prices) = s_Board.Value;
        if (!prices.TryGetValue(id, out int price)) throw RefusedException.NotUnderstood("nobody can earn this chest");
        ErrandsState errands = context.Player.Errands;
        DateTime ready = errands.LastChest + price * step;
        if (ready > context.Now + s_Leeway) throw new RefusedException(ErrorCode.ChestWaits, "the chest is not earned yet",
            more: new JsonObject { ["lootbox"] = new JsonObject { ["view_time"] = Wire.Time(ready) } });
        errands.LastChest = context.Now;
        Reward reward = new();
        LootRoll.Open(LootboxesDataStorage.Instance.GetById(id)!, reward, context.Dice);
        return new JsonObject { ["reward"] = reward.Give(context.Player) };
    }
}
