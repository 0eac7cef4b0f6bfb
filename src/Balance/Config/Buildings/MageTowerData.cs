using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class MageTowerData() : BuildingData("mageTower")
{
    public string? RequiredMission { get; private set; }
    public int[] ScrollsUpgradePrice { get; private set; } = [];

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrNone("required_mission");
        ScrollsUpgradePrice = json.Steps("upgrade", "gold");
    }
}
