namespace Tyrmoria.LocalServer;

/// <summary>A won mission brings its gold and one of its chests, opened at once.</summary>
static class MissionReward
{
    public static Reward Roll(MissionData mission, MissionDifficulty difficulty, Random dice)
    {
        Reward reward = new() { Gold = mission.GetDefaultGoldReward(difficulty) };
        MissionLootboxData? chest = Weighted.Pick(mission.GetLootboxData(difficulty), static entry => entry.m_Weight, dice);
        if (LootboxesDataStorage.Instance.GetById(chest?.m_Id) is { } box) LootRoll.Open(box, reward, dice);
        return reward;
    }
}
