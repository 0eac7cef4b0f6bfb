using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>A unit and the units that it has summoned, by their kind.</summary>
public sealed class SquadStatistics
{
    // Created in advance, so that a fight allocates nothing: most squads that summon have only one kind of summoned unit.
    readonly OrderedDictionary<string, UnitStatistics> m_SummonedUnits = new(1);
    UnitStatistics? m_Spare = new();

    SquadStatistics(UnitStatistics hero) => Hero = hero;

    public SquadStatistics(UnitEntity unit) : this(new UnitStatistics(unit)) { }

    public UnitStatistics Hero { get; }

    /// <summary>By the id of their record; null until the first summon.</summary>
    public OrderedDictionary<string, UnitStatistics>? SummonedUnits => m_SummonedUnits.Count > 0 ? m_SummonedUnits : null;

    public static SquadStatistics? Read(JsonNode? json)
    {
        if (json is not JsonObject || UnitStatistics.Read(json["hero"]) is not { } hero) return null;
        SquadStatistics squad = new(hero);
        if (json["summon"] is null) return squad;
        if (json["summon"] is not JsonArray summons) return null;
        foreach (JsonNode? entry in summons)
        {
            if (UnitStatistics.Read(entry) is not { ReferenceId: { } id } summon) return null;
            squad.m_SummonedUnits[id] = summon;
        }
        return squad;
    }

    public UnitStatistics? GetTargetStatistics(UnitEntity unit) =>
        unit.hasSummon ? SummonedUnits?.GetValueOrDefault(unit.unitInfo.Data.Id) : Hero;

    public void LogDamageReceived(UnitEntity unit, double value) => GetTargetStatistics(unit)?.LogDamageReceived(value);
    public void LogDamageApply(UnitEntity unit, double value) => GetTargetStatistics(unit)?.LogDamageApply(value);
    public void LogHealApply(UnitEntity unit, double value) => GetTargetStatistics(unit)?.LogHealApply(value);

    public void AddSummonedUnit(UnitEntity unit)
    {
        if (m_SummonedUnits.TryGetValue(unit.unitInfo.Data.Id, out UnitStatistics? known))
        {
            known.IncreaseAmount();
            return;
        }
        UnitStatistics summon = m_Spare ?? new UnitStatistics();
        m_Spare = null;
        summon.SetUnit(unit);
        m_SummonedUnits.Add(unit.unitInfo.Data.Id, summon);
    }

    public double GetSquadMaxDamageApplied() => All.Max(unit => unit.GetDamageApplied());
    public double GetSquadTotalDamageApplied() => All.Sum(unit => unit.GetDamageApplied());
    public double GetSquadTotalDamageReceived() => All.Sum(unit => unit.GetDamageReceived());

    IEnumerable<UnitStatistics> All => SummonedUnits is null ? [Hero] : SummonedUnits.Values.Prepend(Hero);

    public JsonObject ToJson()
    {
        JsonObject json = new() { ["hero"] = Hero.ToJson() };
        if (SummonedUnits is not null) json["summon"] = new JsonArray([.. SummonedUnits.Values.Select(unit => unit.ToJson())]);
        return json;
    }
}
