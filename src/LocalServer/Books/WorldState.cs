namespace Tyrmoria.LocalServer;

/// <summary>What all players share: guilds, seasons, markets. A feature adds its part by a property of its own, as it does to a player.</summary>
public sealed partial class WorldState(PlayerStore store, Func<DateTime> clock) : Ledger(NoPlayer, store, clock)
{
    const string NoPlayer = "";

    protected override void Begin(object part) => ((WorldPart)part).Begin(this, Now);
}

/// <summary>What one feature keeps of the world. Its public properties are stored.</summary>
public abstract class WorldPart
{
    /// <summary>The world has nothing of the feature yet.</summary>
    internal virtual void Begin(WorldState world, DateTime now) { }
}
