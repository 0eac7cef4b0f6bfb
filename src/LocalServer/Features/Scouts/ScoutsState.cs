using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("scouts")]
public sealed class ScoutsState : PlayerPart
{
    public Uses Helps { get; init; } = new();

    internal override void Begin(PlayerState player, DateTime now) => Helps.Last = player.CreatedAt;

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["scout_help_attempts"] = Helps.Count;
        profile["scout_help_attempts_reset"] = Wire.Time(Helps.Last);
    }
}

partial class PlayerState { public ScoutsState Scouts => Part<ScoutsState>(); }
