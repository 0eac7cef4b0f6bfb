using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>How much a player has cooked in the Big Pot. Points count for one run; spices are kept in the purse and stay.</summary>
[StoredAs("pot")]
public sealed class PotState : PlayerPart
{
    /// <summary>The start of the run to which the points belong.</summary>
    public DateTime Begun { get; set; }
    public int Points { get; set; }

    /// <summary>When the last free spice was taken.</summary>
    public DateTime Collected { get; set; }

    internal override void Begin(PlayerState player, DateTime now) => Collected = player.CreatedAt.AddDays(-1);

    internal PotState Of(EventRun run)
    {
        if (Begun != run.Start) (Begun, Points) = (run.Start, 0);
        return this;
    }

    internal void Tell(JsonObject run) => (run["score"], run["lastReagentCollect"]) = (Points, Wire.Time(Collected));
}

partial class PlayerState { public PotState Pot => Part<PotState>(); }
