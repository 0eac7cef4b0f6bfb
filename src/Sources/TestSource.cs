using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>Fights for testers, with every enemy on the cell that the source names.</summary>
sealed class TestSource
{
    public JsonArray Missions { get; } = [];
    public JsonArray Squads { get; } = [];

    public TestSource()
    {
        foreach ((string id, JsonNode? line) in SourceFile.Read("test_missions"))
        {
            JsonObject mission = line.Record();
            JsonArray ids = [], stages = mission.List("stages");
            for (int stage = 1; stage <= stages.Count; stage++)
                foreach ((string cell, JsonNode? enemy) in stages[stage - 1].Record())
                {
                    string squad = $"{id}_{stage}_{cell}";
                    ids.Add(squad);
                    Squads.Add(new JsonObject
                    {
                        ["id"] = squad, ["hero_id"] = (string)enemy!, ["sector_num"] = int.Parse(cell, CultureInfo.InvariantCulture),
                        ["hero_lvl"] = mission["level"]!.DeepClone(), ["stage"] = stage, ["difficulty"] = nameof(MissionDifficulty.Normal)
                    });
                }
            Missions.Add(OutsideMissions.Mission(id, id, mission.Text("ground"), mission.Number("seconds"), stages.Count, ids, isBoss: false, episode: ""));
        }
    }
}
