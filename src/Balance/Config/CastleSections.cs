using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class CastleData() : GameDataBase("castle")
{
    public string RequiredMission { get; private set; } = "";
    public string? Description { get; private set; }
    public string? Name { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        RequiredMission = json.TextOrEmpty("required_mission");
        Description = json.Text("description");
        Name = json.Text("name");
    }
}

public sealed class AcademyData() : GameDataBase("academy")
{
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public string? RequiredMissionId { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        Name = json.Text("name");
        Description = json.Text("description");
        RequiredMissionId = json.Text("required_mission");
    }
}

public sealed class CampData() : GameDataBase("tent")
{
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public string? RequiredMissionId { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        Name = json.Text("name");
        Description = json.Text("description");
        RequiredMissionId = json.Text("required_mission");
    }
}
