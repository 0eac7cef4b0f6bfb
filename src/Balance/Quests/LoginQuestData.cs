using System.Text.Json;
using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>One day of the login calendar.</summary>
public sealed class LoginQuestData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public int Cycle { get; private set; }

    /// <summary>Counted from 1.</summary>
    public int Day { get; private set; }

    public int Crystals { get; private set; }
    public int Gold { get; private set; }
    public int MaterialAmount { get; private set; }
    public int VipLevel { get; private set; }
    public string? MaterialId { get; private set; }
    public string? EquipmentId { get; private set; }
    public string? LootId { get; private set; }

    /// <summary>
    /// Whether only the server can tell the reward: a hero, an item, or something drawn by chance. Both sides know money and materials from this record.
    /// </summary>
    public bool IsTold => EquipmentId is not null || LootId is not null || MaterialsDataStorage.Instance.GetById(MaterialId)?.MaterialType == MaterialType.Unit;

    /// <summary>All rewards that aren't drawn by chance.</summary>
    public IEnumerable<(MaterialData Material, int Amount)> Rewards =>
        MaterialsDataStorage.Instance.AsMaterials(MaterialId, MaterialAmount, Gold, Crystals);

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Cycle = json.GetInt("cycle", 0);
        Day = json.GetInt("day");
        Crystals = json.GetInt("crystals");
        Gold = json.GetInt("gold");
        MaterialAmount = json.GetInt("amount");
        VipLevel = json.GetInt("vip_level", 0);
        MaterialId = json.TextOrNone("material_id");
        EquipmentId = json.TextOrNone("equipment_id");
        LootId = json.FirstText("loots");
        return true;
    }
}

public sealed class LoginQuestsDataStorage() : BaseDataStorage<LoginQuestData, LoginQuestsDataStorage>("log_in_quests")
{
    public Dictionary<int, List<LoginQuestData>> m_CyclesData { get; } = [];

    public List<LoginQuestData>? GetCycleData(int cycleNum) => m_CyclesData.GetValueOrDefault(cycleNum);

    /// <summary>The day that follows after a number of collected days of a cycle.</summary>
    public (int Cycle, int Day) GetNextDay(int cycle, int stage) =>
        stage < Constants.LoginRewardsPerCycle ? (cycle, stage + 1) : (GetNextCycleNumber(cycle), stage - Constants.LoginRewardsPerCycle + 1);

    public LoginQuestData? GetDay(int cycle, int day) => GetCycleData(cycle)?.Find(record => record.Day == day);

    /// <summary>The last cycle is repeated.</summary>
    public int GetNextCycleNumber(int current) => m_CyclesData.ContainsKey(current + 1) ? current + 1 : current;

    protected override void DataStorageObjectReaded(LoginQuestData day)
    {
        if (!m_CyclesData.TryGetValue(day.Cycle, out List<LoginQuestData>? cycle)) m_CyclesData.Add(day.Cycle, cycle = []);
        cycle.Add(day);
    }

    protected override void OnReset() => m_CyclesData.Clear();
}
