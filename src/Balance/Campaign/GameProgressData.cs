using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A step of the progress track: a mission, and what completing it gives on each difficulty.</summary>
public sealed class GameProgressData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public MissionData? MissionData { get; private set; }
    public Dictionary<MissionDifficulty, GameProgressRewardData> m_Rewards { get; } = [];

    public GameProgressData() { }

    /// <summary>A step that only shows that a building opens here.</summary>
    internal GameProgressData(MissionData mission) => MissionData = mission;

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        MissionData = MissionsDataStorage.Instance.GetById(json.TextOrNone("mission_id"));
        ReadReward(json, MissionDifficulty.Normal, "");
        ReadReward(json, MissionDifficulty.Hard, "_1");
        ReadReward(json, MissionDifficulty.VeryHard, "_2");
        return true;
    }

    public bool HasRewards() => m_Rewards.Count > 0;
    public GameProgressRewardData? GetRewardsForDifficulty(MissionDifficulty difficulty) => m_Rewards.GetValueOrDefault(difficulty);

    /// <summary>Rewards are claimed in order: only the first unclaimed one is available, and only if all missions before it are completed.</summary>
    public bool IsAvailableToClaimReward(MissionDifficulty difficulty, ICampaignProgress player)
    {
        if (MissionData is null || !player.IsMissionCompleted(MissionData.Id, difficulty)) return false;
        foreach (GameProgressData step in GameProgressDataStorage.Instance.GetProgressRewards(difficulty))
        {
            string? missionId = step.MissionData?.Id;
            if (!player.IsMissionCompleted(missionId, difficulty)) return false;
            bool isThis = missionId == MissionData.Id;
            if (player.IsMissionRewarded(missionId, difficulty))
            {
                if (isThis) return false;
            }
            else if (step.HasRewards()) return isThis;
        }
        return false;
    }

    void ReadReward(JsonElement json, MissionDifficulty difficulty, string suffix)
    {
        string material = "material_id" + suffix, lootbox = "lootbox_id" + suffix;
        if (json.Has(material) || json.Has(lootbox))
            m_Rewards.Add(difficulty, new(json.TextOrNone(material), json.GetInt("material_amount" + suffix), json.TextOrNone(lootbox)));
    }
}

public sealed class GameProgressRewardData(string? materialId, int materialAmount, string? lootboxId)
{
    public readonly string? m_MaterialId = materialId;
    public readonly int m_MaterialAmount = materialAmount;
    public readonly string? m_LootboxId = lootboxId;
}
