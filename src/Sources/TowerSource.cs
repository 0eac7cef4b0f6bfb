using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>The floors of the tower: a fight on each, and now and then a second door with a gift.</summary>
sealed class TowerSource
{
    /// <summary>How many other enemies a boss replaces.</summary>
    const int PlacesOfBoss = 3;

    readonly JsonObject m_Source = SourceFile.Read("tower_stages");

    public JsonArray Table { get; } = [];

    public TowerSource(OutsideMissions missions, EnemyFamilies families)
    {
        int floors = (int)m_Source.Number("floors");
        for (int floor = 1; floor <= floors; floor++)
        {
            string mission = $"tower_{floor}";
            double level = m_Source.Part("levels").Line(floor) - Demand(floor).Easier - Lower(floor);
            JsonArray grounds = m_Source.List("grounds");
            missions.Add(mission, "building_tower", (string)grounds[floor % grounds.Count]!, m_Source.Number("seconds"),
                [(level, Enemies(floor, families))], isBoss: IsOfBoss(floor));
            AddStage(floor, 0, mission, m_Source.Part("energy").Step(floor), m_Source.Part("win").StepText(floor),
                m_Source.Part("first_win").StepText(floor), Conditions(floor));
            if (floor % m_Source.Number("gift_every") == 0) AddStage(floor, 1, null, (int)m_Source.Number("gift_energy"), m_Source.Text("gift"), null, []);
        }
    }

    double Lower(int floor) => (double?)m_Source.Part("lower")[floor.ToString(CultureInfo.InvariantCulture)] ?? 0;

    bool IsOfBoss(int floor) => floor % (int)m_Source.Number("boss_every") == 0;

    /// <summary>Some floors have an enemy that is beaten by pressing at the right moment, as in the campaign.</summary>
    MissionDemand Demand(int floor)
    {
        int every = (int)m_Source.Number("guest_every");
        JsonArray guests = m_Source.List("guests");
        return floor < m_Source.Number("guests_from") || floor % every != 0 || IsOfBoss(floor) ? default
            : MissionDemand.Read(guests[floor / every % guests.Count]!);
    }

    string[] Enemies(int floor, EnemyFamilies families)
    {
        int count = m_Source.Part("enemies").Step(floor);
        if (Demand(floor).Guest is { } guest) return [.. families.Party(floor, count - 1), guest];
        if (!IsOfBoss(floor)) return [.. families.Party(floor, count)];
        string[] bosses = m_Source.Texts("bosses");
        return [bosses[(floor / (int)m_Source.Number("boss_every") - 1) % bosses.Length], .. families.Party(floor, Math.Max(1, count - PlacesOfBoss))];
    }

    void AddStage(int floor, int door, string? mission, int energy, string chest, string? firstChest, JsonArray conditions)
    {
        JsonObject stage = new()
        {
            ["id"] = $"tower_{floor}_{door}", ["order_num"] = floor, ["variant_num"] = door, ["energy_cost"] = energy,
            ["permanent_lootbox_id"] = chest, ["conditions"] = conditions
        };
        if (mission is not null) stage["mission_id"] = mission;
        if (firstChest is not null) stage["first_run_lootbox_id"] = firstChest;
        Table.Add(stage);
    }

    JsonArray Conditions(int floor)
    {
        if (m_Source.Part("conditions")[floor.ToString(CultureInfo.InvariantCulture)] is not JsonObject line) return [];
        TowerStageMissionConditionType kind = line.Has("race") ? TowerStageMissionConditionType.Race
            : line.Has("class") ? TowerStageMissionConditionType.Class : TowerStageMissionConditionType.Rarity;
        return
        [
            new JsonObject
            {
                ["kind"] = (int)kind,
                ["race_condition_value"] = line.Has("race") ? (int)line.Word<UnitRace>("race") : 0,
                ["class_condition_value"] = line.Has("class") ? (int)line.Word<BattleRole>("class") : 0,
                ["rarity_condition_value"] = line.Has("rarity") ? (int)line.Word<Rarity>("rarity") : 0,
                ["amount"] = line["amount"]!.DeepClone()
            }
        ];
    }
}
