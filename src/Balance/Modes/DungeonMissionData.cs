/*
 * Joins a mission to a place in a dungeon and to the rewards of its stages. Init stores only ids;
 * the mission, the material and the lootbox are looked up when asked for. DungeonData collects
 * these records while it is read and sorts them by LevelNumber, so this table must be read before
 * the dungeons.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One rung of a dungeon: a mission, and what each of its stages gives.</summary>
public sealed class DungeonMissionData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? m_MissionId { get; private set; }
    public int LevelNumber { get; private set; }
    public string? DungeonId { get; private set; }
    public DungeonReward[] m_Rewards { get; private set; } = [];

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        m_MissionId = json.TextOrNone("mission_id");
        LevelNumber = json.GetInt("dungeon_order");
        DungeonId = json.TextOrNone("dungeon_id");
        m_Rewards = json.Objects("rewards", static element => new DungeonReward(element));
        return true;
    }

    /// <summary>
    /// Null when the id names no mission. GetStagesAmount goes through Mission instead, which
    /// throws in that case.
    /// </summary>
    public MissionData? GetMissionData() => MissionsDataStorage.Instance.GetById(m_MissionId);
    public int GetStagesAmount() => Mission.GetStagesAmount(MissionDifficulty.Normal);

    /// <summary>
    /// The first entry for the stage wins; null means that no reward is listed for it.
    /// </summary>
    public DungeonReward? GetRewardForStage(int stageNumber)
    {
        foreach (DungeonReward reward in m_Rewards)
            if (reward.m_Stage == stageNumber) return reward;
        return null;
    }

    MissionData Mission => GetMissionData()
        ?? throw new InvalidOperationException($"The dungeon mission '{Id}' has no mission '{m_MissionId}'");
}

public sealed class DungeonReward(JsonElement json)
{
    public readonly int m_Stage = json.GetInt("stage");
    public readonly int m_Gold = json.GetInt("gold");
    public readonly string? m_MaterialId = json.TextOrNone("material_id");
    public readonly int m_MaterialAmount = json.GetInt("material_amount");
    public readonly string? m_LootboxId = json.TextOrNone("lootbox_id");

    /// <summary>
    /// Null when the id isn't found, so callers must expect a stage that gives gold alone.
    /// </summary>
    public MaterialData? GetRewardMaterial() => MaterialsDataStorage.Instance.GetById(m_MaterialId);
    public LootboxData? GetRewardLootbox() => LootboxesDataStorage.Instance.GetById(m_LootboxId);
}

public sealed class DungeonMissionsDataStorage() : BaseDataStorage<DungeonMissionData, DungeonMissionsDataStorage>("dungeon_missions");
