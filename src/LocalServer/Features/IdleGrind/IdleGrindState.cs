using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>What the heroes pick up on the road while the player is away.</summary>
[StoredAs("idle_grind")]
public sealed class IdleGrindState : PlayerPart
{
    public DateTime Collected { get; set; }

    /// <summary>How often the player has bought a full cart. Each time costs more until the next day.</summary>
    public Uses Instant { get; init; } = new();

    internal override void Begin(PlayerState player, DateTime now) => Collected = Instant.Last = now;

    /// <summary>The fields that all replies contain.</summary>
    public JsonObject Tell(DateTime now) => new()
    {
        ["instant_collect_price_step"] = Instant.Since(Day, now),
        ["instant_collect_price_step_refresh_next"] = Wire.Time(Helper.ParseGameTimer(Day, now)),
        ["recent_collect_timestamp"] = Wire.Time(Collected),
    };

    public static string Day => GameData.Instance.Global.QuestsDailyResetTimerId;
}

partial class PlayerState { public IdleGrindState IdleGrind => Part<IdleGrindState>(); }
