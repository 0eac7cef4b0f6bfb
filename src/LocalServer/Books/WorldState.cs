namespace Tyrmoria.LocalServer;

/// <summary>What all players share: guilds, seasons, markets. A feature adds its part by a property of its own, as it does to a player.</summary>
public sealed partial class WorldState : Ledger
{
    const string NoPlayer = "";

    readonly Ledgers m_Ledgers;

    internal WorldState(Ledgers ledgers, PlayerStore store, Func<DateTime> clock) : base(NoPlayer, store, clock) => m_Ledgers = ledgers;

    /// <summary>Adds a player whom no client plays: a neighbour.</summary>
    public PlayerState AddPlayer(string id) => m_Ledgers.Add(id, Chance.NewId());

    protected override void Begin(object part) => ((WorldPart)part).Begin(this, Now);
}

/// <summary>What one feature keeps of the world. Its public properties are stored.</summary>
public abstract class WorldPart
{
    /// <summary>Called when the world has no data of the feature yet.</summary>
    internal virtual void Begin(WorldState world, DateTime now) { }
}
