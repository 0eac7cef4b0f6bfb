using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>A won mission brings its gold and one of its chests, opened at once.</summary>
static class MissionReward
{
    /// <summary>Gives both, but returns only what was in the chest: the client reads the mission's gold from the balance and adds it itself.</summary>
    public static JsonObject Give(MissionData mission, MissionDifficulty difficulty, ActionContext context)
    {
        context.Player.Purse.AddGold(mission.GetGoldReward(difficulty, context.Now, context.Player.Campaign));
        Reward reward = new();
        MissionLootboxData? chest = Weighted.Pick(mission.GetLootboxData(difficulty), static entry => entry.m_Weight, context.Dice);
        if (LootboxesDataStorage.Instance.GetById(chest?.m_Id) is { } box) LootRoll.Open(box, reward, context.Dice);
        return reward.Give(context.Player);
    }
}
