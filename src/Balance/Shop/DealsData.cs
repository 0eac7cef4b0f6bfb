using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A bundle that can be claimed a few times a day, a week or a month.</summary>
public sealed class DealsData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public DealsCategory Category { get; private set; }
    public int Gold { get; private set; }
    public int Crystals { get; private set; }
    public int Order { get; private set; }
    public int MaxPurchases { get; private set; }
    public string? LootId { get; private set; }
    public string m_MinMission { get; private set; } = "";
    public string m_MaxMission { get; private set; } = "";

    /// <summary>The round of its category in which it is offered.</summary>
    public int Cycle { get; private set; }

    public bool IgnoreCycle { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Category = json.Number<DealsCategory>("category");
        Gold = json.GetInt("gold", 0);
        Crystals = json.GetInt("crystals", 0);
        Order = json.GetInt("order", 0);
        MaxPurchases = json.GetInt("max_purchases", 0);
        LootId = json.TextOrNone("loot_id");
        m_MinMission = json.TextOrEmpty("min_mission_id");
        m_MaxMission = json.TextOrEmpty("max_mission_id");
        Cycle = json.GetInt("cycle", 0);
        IgnoreCycle = json.GetBool("always_available", false);
        return true;
    }

    /// <summary>No deal is sold for real money.</summary>
    public bool IsFree() => true;

    /// <param name="cycle">the current cycle of the deal's category</param>
    public bool IsOffered(int cycle, ICampaignProgress player) => (IgnoreCycle || Cycle == cycle) && IsAvailable(player);

    /// <summary>Whether the player's last mission lies between the two limits, both of them excluded.</summary>
    public bool IsAvailable(ICampaignProgress player)
    {
        int last = player.LastMissionNumber;
        return (MissionsDataStorage.Instance.GetById(m_MinMission)?.GetMissionNumber() ?? 0) < last
            && last < (MissionsDataStorage.Instance.GetById(m_MaxMission)?.GetMissionNumber() ?? int.MaxValue);
    }
}

public sealed class DealsDataStorage() : BaseDataStorage<DealsData, DealsDataStorage>("deals")
{
    readonly int[] m_MaxCycles = new int[3];

    public int MaxCycleDaily => m_MaxCycles[(int)DealsCategory.Daily];
    public int MaxCycleWeekly => m_MaxCycles[(int)DealsCategory.Weekly];
    public int MaxCycleMonthly => m_MaxCycles[(int)DealsCategory.Monthly];

    protected override void DataStorageObjectReaded(DealsData deal)
    {
        int category = (int)deal.Category;
        if ((uint)category < (uint)m_MaxCycles.Length) m_MaxCycles[category] = Math.Max(m_MaxCycles[category], deal.Cycle);
    }

    protected override void OnReset() => Array.Clear(m_MaxCycles);
}
