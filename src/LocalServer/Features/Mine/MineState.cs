using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("mine")]
public sealed class MineState : PlayerPart
{
    /// <summary>0 until it is opened.</summary>
    public int Level { get; set; }

    /// <summary>Since when crystals have been gathering; null while the mine is closed.</summary>
    public DateTime? Since { get; set; }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        JsonObject mine = new() { ["level"] = Level };
        if (Since is { } since) mine["produce_ts"] = Wire.Time(since);
        profile["mine"] = mine;
    }
}

partial class PlayerState { public MineState Mine => Part<MineState>(); }
