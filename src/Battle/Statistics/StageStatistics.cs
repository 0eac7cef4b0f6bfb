using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>One stage, with a squad for each unit that was on the field when it began.</summary>
public sealed class StageStatistics
{
    // By the id of the squad's unit; by its place in the document when read from one.
    OrderedDictionary<int, SquadStatistics> m_PlayerSquads = [], m_EnemySquads = [];

    public int m_StageNumber { get; private set; }
    public IReadOnlyCollection<SquadStatistics> PlayerSquads => m_PlayerSquads.Values;
    public IReadOnlyCollection<SquadStatistics> EnemySquads => m_EnemySquads.Values;

    public static StageStatistics? Read(JsonNode? json)
    {
        StageStatistics stage = new();
        if (json is not JsonObject || json["stage"].AsDouble() is null) return null;
        stage.m_StageNumber = json["stage"].AsInt(0);
        return ReadSquads(json["player"], stage.m_PlayerSquads) && ReadSquads(json["enemy"], stage.m_EnemySquads) ? stage : null;
    }

    static bool ReadSquads(JsonNode? json, OrderedDictionary<int, SquadStatistics> squads)
    {
        if (json is not JsonArray array) return false;
        foreach (JsonNode? entry in array)
        {
            if (SquadStatistics.Read(entry) is not { } squad) return false;
            squads.Add(squads.Count, squad);
        }
        return true;
    }

    public void Initialize(Contexts contexts)
    {
        m_StageNumber = contexts.gameState.stage.Current;
        foreach (UnitEntity unit in contexts.meta.groups.value.PlayerUnits) m_PlayerSquads.Add(unit.id.Value, new SquadStatistics(unit));
        foreach (UnitEntity unit in contexts.meta.groups.value.EnemyUnits) m_EnemySquads.Add(unit.id.Value, new SquadStatistics(unit));
    }

    public void Clear()
    {
        m_PlayerSquads.Clear();
        m_EnemySquads.Clear();
    }

    /// <summary>The squad that the unit belongs to, as its hero or as a summon of its hero.</summary>
    public SquadStatistics? GetSquadStatistics(UnitEntity unit)
    {
        int key = unit.hasSummon ? unit.summon.OwnerId : unit.id.Value;
        return unit.isSidePlayer ? m_PlayerSquads.GetValueOrDefault(key) : unit.isSideEnemy ? m_EnemySquads.GetValueOrDefault(key) : null;
    }

    public void LogDamageReceived(UnitEntity unit, double value) => GetSquadStatistics(unit)?.LogDamageReceived(unit, value);
    public void LogDamageApply(UnitEntity unit, double value) => GetSquadStatistics(unit)?.LogDamageApply(unit, value);
    public void LogHealApply(UnitEntity unit, double value) => GetSquadStatistics(unit)?.LogHealApply(unit, value);
    public void AddSummonedUnit(UnitEntity unit) => GetSquadStatistics(unit)?.AddSummonedUnit(unit);

    public double GetEnemySquadsDamageReceived() => m_EnemySquads.Values.Sum(squad => squad.GetSquadTotalDamageReceived());

    public void SwapValues() => (m_PlayerSquads, m_EnemySquads) = (m_EnemySquads, m_PlayerSquads);

    public JsonObject ToJson() => new()
    {
        ["player"] = new JsonArray([.. m_PlayerSquads.Values.Select(squad => squad.ToJson())]),
        ["enemy"] = new JsonArray([.. m_EnemySquads.Values.Select(squad => squad.ToJson())]),
        ["stage"] = m_StageNumber,
    };
}
