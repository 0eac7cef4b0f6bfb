using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>Dungeons and their depths. Every stage of a depth has a reward, numbered from 0.</summary>
sealed class DungeonSource
{
    readonly JsonObject m_Rules;

    public JsonArray Dungeons { get; } = [];
    public JsonArray Depths { get; } = [];

    public DungeonSource(OutsideMissions missions)
    {
        JsonObject source = SourceFile.Read("dungeons");
        m_Rules = source.Part("rules");
        int number = 0, depths = (int)m_Rules.Number("depths");
        foreach ((string id, JsonNode? line) in source.Part("dungeons"))
        {
            JsonObject dungeon = line.Record();
            JsonArray ids = [];
            for (int depth = 1; depth <= depths; depth++)
            {
                string rung = $"{id}_depth_{depth}";
                ids.Add(rung);
                AddDepth(rung, id, dungeon, depth, missions);
            }
            Dungeons.Add(new JsonObject
            {
                ["id"] = id, ["name"] = $"dungeon_{id}", ["description"] = $"dungeon_{id}_text", ["hint"] = "dungeon_hint",
                ["classic"] = number++, ["fraction"] = 0,
                ["icon"] = dungeon.Text("icon"), ["available_days"] = Numbering.OfDays(dungeon["days"]), ["missions"] = ids
            });
        }
    }

    void AddDepth(string id, string dungeon, JsonObject line, int depth, OutsideMissions missions)
    {
        string[] enemies = line.Texts("enemies");
        string? keeper = depth >= m_Rules.Number("keeper_from") ? line.Text("keeper") : null;
        int stages = (int)m_Rules.Number("stages");
        double level = m_Rules.Part("levels").Line(depth);
        missions.Add($"{id}_mission", $"dungeon_{dungeon}", line.Text("ground"), m_Rules.Number("seconds"), Enumerable.Range(1, stages).Select(stage =>
            (level + stage - 1, Enumerable.Range(0, m_Rules.Part("enemies").Step(stage))
                .Select(i => i == 0 && stage == stages && keeper is not null ? keeper : enemies[(i + stage) % enemies.Length]).ToArray())));

        JsonArray rewards = [];
        for (int stage = 0; stage < stages; stage++)
        {
            JsonObject reward = new()
            {
                ["stage"] = stage, ["gold"] = Math.Round(m_Rules.Part("gold").Line(depth)), ["material_id"] = line.Text("material"),
                ["material_amount"] = Math.Round(line.Part("amount").Line(depth))
            };
            if (stage == stages - 1) reward["lootbox_id"] = m_Rules.Text("last_stage");
            rewards.Add(reward);
        }
        Depths.Add(new JsonObject
        {
            ["id"] = id, ["mission_id"] = $"{id}_mission", ["dungeon_order"] = depth, ["dungeon_id"] = dungeon, ["rewards"] = rewards
        });
    }
}
