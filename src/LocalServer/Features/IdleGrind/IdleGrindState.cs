namespace Tyrmoria.LocalServer;

/// <summary>What the heroes pick up on the road while nobody looks.</summary>
[StoredAs("idle_grind")]
public sealed class IdleGrindState : PlayerPart
{
    public DateTime Collected { get; set; }

    internal override void Begin(PlayerState player, DateTime now) => Collected = now;
}

partial class PlayerState { public IdleGrindState IdleGrind => Part<IdleGrindState>(); }
