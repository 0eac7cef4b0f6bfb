using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Chests of the shop that fill themselves again.</summary>
[StoredAs("waiting_chests")]
public sealed class WaitingChestsState : PlayerPart
{
    /// <summary>How long the first chests take to fill. A new player finds so much at once that earlier ones would be overlooked.</summary>
    static readonly TimeSpan s_FirstWait = TimeSpan.FromMinutes(45);

    /// <summary>The chests that the player has used at least once.</summary>
    public Dictionary<string, WaitingChest> Chests { get; init; } = [];

    internal WaitingChest Find(string id, PlayerState player) => Chests.GetValueOrDefault(id) ?? new WaitingChest { Next = player.CreatedAt + s_FirstWait };

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) =>
        profile["ad_lootboxes"] = Wire.List(GameData.Instance.Global.AdsRewards, chest => Find(chest.m_LootboxId!, player).Tell(chest.m_LootboxId!));
}

public sealed class WaitingChest
{
    public DateTime Next { get; set; }

    /// <summary>How often the player has pressed the chest since it was last opened. Some chests open only after several times.</summary>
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
        AdRewardData rules = Array.Find(GameData.Instance.Global.AdsRewards, chest => chest.m_LootboxId == id)
            ?? throw RefusedException.NotUnderstood("no such chest waits");
        WaitingChest chest = context.Player.WaitingChests.Find(id, context.Player);
        if (chest.Next > context.Now)
            throw new RefusedException(ErrorCode.ChestWaits, "the chest opens later", more: new JsonObject { ["lootbox"] = chest.Tell(id) });
        context.Player.WaitingChests.Chests[id] = chest;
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
