using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("siege")]
public sealed class SiegeState : PlayerPart
{
    public Uses Attempts { get; init; } = new();

    internal override void Begin(PlayerState player, DateTime now) => Attempts.Last = player.CreatedAt;

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["episode_siege_attempts"] = Attempts.Count;
        profile["episode_siege_attempts_reset"] = Wire.Time(Attempts.Last);
    }
}

partial class PlayerState { public SiegeState Siege => Part<SiegeState>(); }
