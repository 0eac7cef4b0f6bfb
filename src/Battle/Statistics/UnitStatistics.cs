using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>A hero or enemy, or all summons of one kind together.</summary>
public sealed class UnitStatistics
{
    double m_DamageReceived, m_DamageApplied, m_HealApplied;

    internal UnitStatistics() { }

    public UnitStatistics(UnitEntity unit) => SetUnit(unit);

    internal void SetUnit(UnitEntity unit)
    {
        ReferenceId = unit.unitInfo.Data.Id;
        if (!unit.hasPlayerDataId) return;
        IsArmyHero = true;
        HeroId = unit.playerDataId.Value;
        Level = unit.unitInfo.Level;
        Rank = unit.unitInfo.Rank;
    }

    public string? ReferenceId { get; private set; }

    /// <summary>A hero of a player, whose level and rank are known.</summary>
    public bool IsArmyHero { get; private set; }
    public int Level { get; private set; }

    /// <summary>The id of the player's hero. It isn't written to JSON, so it is null for statistics that were read.</summary>
    public string? HeroId { get; private set; }
    public int Rank { get; private set; }

    /// <summary>How many units this object stands for.</summary>
    public int Amount { get; private set; } = 1;

    public static UnitStatistics? Read(JsonNode? json)
    {
        if (json is not JsonObject || json["dmgOut"].AsDouble() is not double applied || json["dmgIn"].AsDouble() is not double received
            || json["healOut"].AsDouble() is not double healed) return null;
        UnitStatistics unit = new()
        {
            ReferenceId = json["refId"].AsText(),
            IsArmyHero = json["armyHero"].AsBool(false),
            Amount = json["amount"].AsInt(1),
            m_DamageApplied = applied,
            m_DamageReceived = received,
            m_HealApplied = healed,
        };
        if (unit.IsArmyHero) (unit.Level, unit.Rank) = (json["lvl"].AsInt(1), json["rank"].AsInt(1));
        return unit;
    }

    public void LogDamageReceived(double value) => m_DamageReceived += value;
    public void LogDamageApply(double value) => m_DamageApplied += value;
    public void LogHealApply(double value) => m_HealApplied += value;
    public void IncreaseAmount() => Amount++;

    public double GetDamageReceived() => m_DamageReceived;
    public double GetDamageApplied() => m_DamageApplied;
    public double GetHealApplied() => m_HealApplied;

    public JsonObject ToJson()
    {
        JsonObject json = new()
        {
            ["refId"] = ReferenceId,
            ["dmgOut"] = m_DamageApplied,
            ["dmgIn"] = m_DamageReceived,
            ["healOut"] = m_HealApplied,
        };
        if (Amount > 1) json["amount"] = Amount;
        if (!IsArmyHero) return json;
        json["armyHero"] = true;
        json["lvl"] = Level;
        json["rank"] = Rank;
        return json;
    }
}
