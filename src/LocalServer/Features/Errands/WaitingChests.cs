using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Chests of the shop that fill themselves again.</summary>
[StoredAs("waiting_chests")]
public sealed class WaitingChestsState : PlayerPart
{
    /// <summary>Those that were opened once.</summary>
    public Dictionary<string, WaitingChest> Chests { get; init; } = [];

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) => profile["ad_lootboxes"] = Wire.List(Chests, static chest => chest.Value.Tell(chest.Key));
}

public sealed class WaitingChest
{
    public DateTime Next { get; set; }

    /// <summary>Some chests want to be asked more than once.</summary>
    public int Views { get; set; }

    internal JsonObject Tell(string id) => new() { ["lootbox_id"] = id, ["view_time"] = Wire.Time(Next), ["view_counter"] = Views };
}

partial class PlayerState { public WaitingChestsState WaitingChests => Part<WaitingChestsState>(); }

static class WaitingChestActions
{
    [Answers("AD.VIDEO.WATCHED")]
    public static JsonObject Open(ActionContext context)
    {
        string id = context.Payload.Text("lootbox_id");
        AdRewardData rules = Array.Find(GameData.Instance.Global.AdsRewards, chest => chest.m_LootboxId == id) ?? throw RefusedException.NotUnderstood("no such chest waits");
        Dictionary<string, WaitingChest> chests = context.Player.WaitingChests.Chests;
        if (!chests.TryGetValue(id, out WaitingChest? chest)) chests[id] = chest = new();
        if (chest.Next > context.Now) throw new RefusedException(ErrorCode.ChestWaits, "the chest opens later", more: new JsonObject { ["lootbox"] = chest.Tell(id) });
        chest.Next = context.Now.AddSeconds(rules.m_ViewCooldown);
        bool opens = ++chest.Views >= rules.m_ViewsRequired;
        if (opens) chest.Views = 0;
        JsonObject reply = new() { ["lootbox"] = chest.Tell(id) };
        if (!opens) return reply;
        Reward reward = new();
        LootRoll.Open(LootboxesDataStorage.Instance.GetById(id)!, reward, context.Dice);
        reply["reward"] = reward.Give(context.Player);
        return reply;
    }
}
