using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One variant of a tower floor. Without a mission it is a bonus that is simply taken.</summary>
public sealed class TowerStageData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public MissionData? StageMissionData { get; private set; }

    /// <summary>The floor, counted from 0.</summary>
    public int Order { get; private set; }

    public int Variant { get; private set; }
    public int EnergyCost { get; private set; }
    public LootboxData? PermanentLootbox { get; private set; }
    public LootboxData? FirstWinLootbox { get; private set; }
    public TowerStageMissionCondition[] Conditions { get; private set; } = [];

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        StageMissionData = MissionsDataStorage.Instance.GetById(json.TextOrNone("mission_id"));
        Order = json.GetInt("order_num") - 1;
        Variant = json.GetInt("variant_num");
        EnergyCost = json.GetInt("energy_cost");
        PermanentLootbox = LootboxesDataStorage.Instance.GetById(json.TextOrNone("permanent_lootbox_id"));
        FirstWinLootbox = LootboxesDataStorage.Instance.GetById(json.TextOrNone("first_run_lootbox_id"));
        Conditions = json.Objects("conditions", static element => new TowerStageMissionCondition(element));
        return true;
    }

    public bool IsBonusStage() => StageMissionData is null;

    /// <param name="top">the highest floor on which the player has won; -1 if there is none</param>
    public bool IsReached(int top) => Order <= top + 1;

    /// <param name="open">the ids of the stages up to that floor that the player hasn't won</param>
    public bool IsCompleted(int top, ICollection<string> open) => Order <= top && !open.Contains(Id);

    /// <summary>Books a victory. The first one on a new floor opens the other variants of that floor.</summary>
    /// <returns>the highest floor on which the player has won now</returns>
    public int Complete(int top, ICollection<string> open)
    {
        open.Remove(Id);
        if (Order <= top) return top;
        foreach (TowerStageData other in TowerStagesDataStorage.Instance.Records)
            if (other.Order == Order && other != this) open.Add(other.Id);
        return Order;
    }

    /// <summary>Whether the squad meets all conditions: each of them limits the number of heroes of a kind.</summary>
    public bool LetsIn(IReadOnlyCollection<UnitData> squad) =>
        Array.TrueForAll(Conditions, condition => squad.Count(condition.Concerns) <= condition.m_HeroesAmount);
}

/// <summary>Limits the number of heroes of a kind in the army.</summary>
public sealed class TowerStageMissionCondition(JsonElement json)
{
    public readonly TowerStageMissionConditionType m_ConditionType = json.RequiredNumber<TowerStageMissionConditionType>("kind");
    public readonly UnitRace m_RequiredRace = json.RequiredNumber<UnitRace>("race_condition_value");
    public readonly BattleRole m_RequiredUnitClass = json.RequiredNumber<BattleRole>("class_condition_value");
    public readonly Rarity m_RequiredUnitRarity = json.RequiredNumber<Rarity>("rarity_condition_value");
    public readonly int m_HeroesAmount = json.GetInt("amount");

    /// <summary>Null for an unknown kind of condition.</summary>
    public string? GetDescription() => m_ConditionType switch
    {
        TowerStageMissionConditionType.Race => Describe("race", m_RequiredRace),
        TowerStageMissionConditionType.Class => Describe("class", m_RequiredUnitClass),
        TowerStageMissionConditionType.Rarity => Describe("rarity", m_RequiredUnitRarity),
        _ => null
    };

    /// <summary>The name of the heroes that the condition counts.</summary>
    public string GetKind() => m_ConditionType switch
    {
        TowerStageMissionConditionType.Race => Localization.Get(m_RequiredRace.ToString()),
        TowerStageMissionConditionType.Class => Localization.Get(m_RequiredUnitClass.ToString()),
        TowerStageMissionConditionType.Rarity => Localization.Get(m_RequiredUnitRarity.ToString()),
        _ => "",
    };

    /// <summary>Whether the condition counts this hero.</summary>
    public bool Concerns(UnitData unit) => m_ConditionType switch
    {
        TowerStageMissionConditionType.Race => unit.Race == m_RequiredRace,
        TowerStageMissionConditionType.Class => unit.BattleRole == m_RequiredUnitClass,
        TowerStageMissionConditionType.Rarity => unit.Rarity == m_RequiredUnitRarity,
        _ => false,
    };

    string Describe<T>(string kind, T value) where T : struct, Enum =>
        Localization.Format($"tower_stage_condition_{kind}_description", Localization.Get(value.ToString()), m_HeroesAmount);
}

public sealed class TowerStagesDataStorage() : BaseDataStorage<TowerStageData, TowerStagesDataStorage>("tower_stages")
{
    public int MaxStageOrder { get; private set; }

    protected override void DataStorageObjectReaded(TowerStageData stage) => MaxStageOrder = Math.Max(MaxStageOrder, stage.Order);
    protected override void OnReset() => MaxStageOrder = 0;
}
