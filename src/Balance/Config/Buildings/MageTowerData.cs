using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class MageTowerData() : GameDataBase("mageTower")
{
    public string? RequiredMission { get; private set; }
    public string? Description { get; private set; }
    public string? Name { get; private set; }
    public int[] ScrollsUpgradePrice { get; private set; } = [];

    protected override void OnInit(JsonElement json)
    {
        RequiredMission = json.Text("required_mission");
        Description = json.Text("description");
        Name = json.Text("name");
        ScrollsUpgradePrice = json.Steps("upgrade", "gold");
    }
}
