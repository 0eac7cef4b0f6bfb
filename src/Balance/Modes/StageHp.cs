using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

public sealed class StageHp(IEnumerable<SquadHp?> squads)
{
    /// <summary>Squads whose unit the balance doesn't know are left out.</summary>
    public List<SquadHp> Squads { get; } = [.. squads.OfType<SquadHp>()];

    public static StageHp? Read(JsonNode? json)
    {
        if (json is not JsonArray array || !array.All(SquadHp.IsComplete)) return null;
        return new StageHp(array.Select(entry => SquadHp.Create((JsonObject)entry!)));
    }

    public SquadHp? GetSquad(int sectorNum) => Squads.Find(squad => squad.SectorNum == sectorNum);

    public void SetHpToZero()
    {
        foreach (SquadHp squad in Squads) squad.Hero.SetHp(0);
    }

    public JsonObject ToJson(int index) => new()
    {
        ["stage_index"] = index,
        ["squads"] = new JsonArray([.. Squads.Select(squad => squad.ToJson())]),
    };
}

/// <summary>An enemy squad with the health that it has left.</summary>
public sealed class SquadHp : SquadData
{
    SquadHp(string heroId, int sectorNum, int heroLevel, UnitHp hero) : base(heroId, sectorNum, heroLevel) => Hero = hero;

    public UnitHp Hero { get; }

    /// <summary>Null when the balance does not know the unit.</summary>
    public static SquadHp? Create(SquadData squad, int bonusLevel)
    {
        if (UnitsDataStorage.Instance.GetById(squad.HeroId) is not { } unit) return null;
        GlobalData global = GameData.Instance.Global;
        int level = squad.HeroLevel + bonusLevel;
        float hp = AttributesLogic.CalculateHeroHp(unit, level, global.GetUnitMaxRank(level), null, null, global);
        return new SquadHp(unit.Id, squad.SectorNum, level, new UnitHp(hp, hp));
    }

    internal static bool IsComplete(JsonNode? json) =>
        json is JsonObject && json["hero_id"].AsText() is not null && json["sector_num"].AsDouble() is not null && json["hero_lvl"].AsDouble() is not null
        && json["hero_hp"].AsDouble() is not null && json["hero_max_hp"].AsDouble() is not null;

    internal static SquadHp? Create(JsonObject json)
    {
        if (UnitsDataStorage.Instance.GetById(json["hero_id"].AsText()) is not { } unit) return null;
        UnitHp hero = new(json["hero_hp"].AsFloat(0), json["hero_max_hp"].AsFloat(0));
        return new SquadHp(unit.Id, json["sector_num"].AsInt(1), json["hero_lvl"].AsInt(1), hero);
    }

    public JsonObject ToJson() => new()
    {
        ["hero_id"] = HeroId,
        ["sector_num"] = SectorNum,
        ["hero_lvl"] = HeroLevel,
        ["hero_hp"] = Hero.Hp(),
        ["hero_max_hp"] = Hero.m_MaxHp,
    };
}

public sealed class UnitHp
{
    float m_Hp;

    public UnitHp(float hp, float maxHp)
    {
        m_MaxHp = maxHp;
        SetHp(hp);
    }

    public float m_MaxHp { get; }
    public float Hp() => m_Hp;
    public void SetHp(float value) => m_Hp = Math.Max(value, 0);
}
