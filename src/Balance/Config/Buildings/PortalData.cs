using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The portal of the timed events.</summary>
public sealed class PortalData() : BuildingData("portal")
{
    public string RequiredMission { get; private set; } = "";

    /// <summary>The timer that makes a summoning with a soul stone free again.</summary>
    public string ResetTimerId { get; private set; } = "";

    public string SoulStone { get; private set; } = "";

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrEmpty("required_mission");
        ResetTimerId = json.TextOrEmpty("free_reset_timer");
        SoulStone = json.TextOrEmpty("soul_stone");
    }
}
