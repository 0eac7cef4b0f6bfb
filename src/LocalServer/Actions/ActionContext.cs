namespace Tyrmoria.LocalServer;

/// <summary>What an action works with.</summary>
public sealed class ActionContext(GameWorld world, PlayerState player, Payload payload)
{
    public PlayerState Player { get; } = player;
    public Payload Payload { get; } = payload;
    public DateTime Now => world.Now;
    public Random Dice => Random.Shared;

    /// <summary>The same player with the payload of another action, for actions that carry others.</summary>
    internal ActionContext InTutorial(Payload other) => new(world, Player, other) { IsTutorial = true };

    /// <summary>The action came with the report of a tutorial stage.</summary>
    public bool IsTutorial { get; private init; }

    public HeroState Hero(string id) => Player.Heroes.GetValueOrDefault(id) ?? throw RefusedException.OutOfStep("the player has no such hero");
}
