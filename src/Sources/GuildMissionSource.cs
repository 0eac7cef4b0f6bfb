using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>What a guild meets on the map: parties that its scouts find, and the great bosses.</summary>
sealed class GuildMissionSource(SquadSource squads, MapSource map)
{
    /// <summary>A party that scouts find has two stages: a vanguard and the rest.</summary>
    const int ScoutStages = 2, ScoutEnemies = 4, ScoutSeconds = 90;

    public JsonArray Scouts() => new([.. SourceFile.Read("scout_missions").Select(mission => Scout(mission.Key, mission.Value.Record()))]);

    public JsonArray Bosses()
    {
        JsonObject source = SourceFile.Read("boss_missions");
        return new JsonArray([.. source.Part("bosses").Select(boss => Boss(boss.Key, boss.Value.Record(), source))]);
    }

    JsonObject Scout(string id, JsonObject line)
    {
        string[] enemies = line.Texts("enemies");
        JsonArray ids = [];
        for (int stage = 1; stage <= ScoutStages; stage++)
        {
            string[] crowd = [.. Enumerable.Range(0, ScoutEnemies).Select(i => enemies[(i + stage) % enemies.Length])];
            foreach (string squad in squads.Stage(id, MissionDifficulty.Normal, stage, (int)line.Number("level"), crowd)) ids.Add(squad);
        }
        return new JsonObject
        {
            ["id"] = id,
            ["name"] = $"scout_{id}",
            ["stages"] = ScoutStages,
            ["squads"] = ids,
            ["time_limit"] = ScoutSeconds,
            ["gold"] = line.Number("gold"),
            ["dynamic_object"] = "scout_marker",
            ["background"] = (int)line.Word<BattleBackgroundType>("ground"),
            ["guild_level"] = line.Number("guild_level"),
            ["spawns"] = map.SpawnsOf([.. line.Texts("sectors")]),
            ["lootboxes"] = new JsonArray(new JsonObject { ["id"] = line.Text("chest") })
        };
    }

    JsonObject Boss(string id, JsonObject line, JsonObject source)
    {
        string boss = line.Text("boss");
        int[] levels = [.. Enumerable.Range(1, (int)source.Number("stages")).Select(stage => (int)Math.Round(source.Part("level").Line(stage)))];
        IEnumerable<string> ids = squads.Stage(id, MissionDifficulty.Normal, 1, levels[0], [boss, .. line.Texts("helpers")]);
        return new JsonObject
        {
            ["id"] = id,
            ["name"] = $"unit_{boss}",
            ["description"] = $"boss_{id}_text",
            ["background"] = line.Text("ground"),
            ["time_limit"] = source.Number("seconds"),
            ["dynamic_object"] = boss.Replace("w_", "boss_", StringComparison.Ordinal),
            ["stages"] = 1,
            ["squads"] = new JsonArray([.. ids.Select(static squad => (JsonNode)squad)]),
            ["rewards"] = new JsonArray([.. levels.Select((level, stage) => new JsonObject { ["guild_level"] = stage + 1, ["level"] = level - levels[0] })])
        };
    }
}
