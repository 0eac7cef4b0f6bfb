/*
 * Three building sections that each add one value to BuildingData, the mission that opens the
 * building. Without a mission CastleData falls back to an empty text, AcademyData and CampData to
 * null.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class CastleData() : BuildingData("castle")
{
    public string RequiredMission { get; private set; } = "";

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrEmpty("required_mission");
    }
}

public sealed class AcademyData() : BuildingData("academy")
{
    public string? RequiredMissionId { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMissionId = json.TextOrNone("required_mission");
    }
}

/// <summary>
/// GameData.Init creates this section without calling Init on it, so there RequiredMissionId stays
/// null.
/// </summary>
public sealed class CampData() : BuildingData("tent")
{
    public string? RequiredMissionId { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMissionId = json.TextOrNone("required_mission");
    }
}
