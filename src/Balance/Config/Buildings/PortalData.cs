using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The portal of the timed events.</summary>
public sealed class PortalData() : GameDataBase("portal")
{
    public string RequiredMission { get; private set; } = "";
    public string Description { get; private set; } = "";
    public string Name { get; private set; } = "";

    /// <summary>When the next summoning with a soul stone is free again.</summary>
    public string ResetTimerId { get; private set; } = "";

    public string SoulStone { get; private set; } = "";

    protected override void OnInit(JsonElement json)
    {
        RequiredMission = json.TextOrEmpty("required_mission");
        Description = json.TextOrEmpty("description");
        Name = json.TextOrEmpty("name");
        ResetTimerId = json.TextOrEmpty("free_reset_timer");
        SoulStone = json.TextOrEmpty("soul_stone");
    }
}
