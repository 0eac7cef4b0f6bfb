using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The crystal mine.</summary>
public sealed class MineData() : BuildingData("mine")
{
    public string? RequiredMission { get; private set; }

    /// <summary>The mine's levels, from the first one on.</summary>
    public MineLevelData[] m_Levels { get; private set; } = [];

    public MineLevelData? GetMineLevelData(int level) => m_Levels.Inside(level - 1);

    /// <summary>Levels above the last one have the time of the last one.</summary>
    public int GetProduceTimeInSeconds(int level) => level < 1 ? 0 : m_Levels.At(level - 1)?.ProduceTime ?? 0;

    public int GetMaxMineLevel() => m_Levels.Length;

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrNone("required_mission");
        m_Levels = json.Objects("levels", static element => new MineLevelData(element));
    }
}

public sealed class MineLevelData(JsonElement json)
{
    /// <summary>Crystals for raising the mine to this level.</summary>
    public readonly int UnlockCost = json.GetInt("unlock_cost");

    public readonly int GemsPerTick = json.GetInt("crystals_produce");
    public readonly int GemsStorageCapacity = json.GetInt("crystals_storage");

    /// <summary>Seconds between two ticks of the production.</summary>
    public readonly int ProduceTime = json.GetInt("produce_time");
}
