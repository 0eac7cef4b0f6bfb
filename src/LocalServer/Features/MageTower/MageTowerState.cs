using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("mage_tower")]
public sealed class MageTowerState : PlayerPart
{
    /// <summary>When the player took the last free stone of the day. The first one can be taken at once.</summary>
    public DateTime FreeStoneTaken { get; set; }

    internal override void Begin(PlayerState player, DateTime now) => FreeStoneTaken = player.CreatedAt.AddDays(-1);

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) => profile["soul_stone_update"] = Wire.Time(FreeStoneTaken);
}
