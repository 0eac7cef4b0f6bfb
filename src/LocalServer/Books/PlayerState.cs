using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// Everything the server knows about one player. Each feature adds its part by a property of its own:
/// <c>partial class PlayerState { public MineState Mine => Part&lt;MineState&gt;(); }</c>
/// </summary>
public sealed partial class PlayerState(string id, int supportId, DateTime createdAt, PlayerStore store, Func<DateTime> clock) : Ledger(id, store, clock)
{
    public string Id => Owner;
    public int SupportId => supportId;
    public DateTime CreatedAt => createdAt;

    /// <summary>Whether the current transaction has called <see cref="ActionContext.CatchUp"/>.</summary>
    internal bool HasCaughtUp { get; set; }

    internal IEnumerable<PlayerPart> Parts() => Those(FeatureCatalogue.PlayerParts);
    internal IEnumerable<PlayerPart> PartsThatCatchUp() => Those(FeatureCatalogue.PartsThatCatchUp);

    IEnumerable<PlayerPart> Those(IEnumerable<Type> parts) => parts.Select(type => (PlayerPart)Part(type));

    protected override void Begin(object part) => ((PlayerPart)part).Begin(this, Now);
    protected override void OnStored(object part) => (part as IShownInLists)?.Show(People, Id);
}

/// <summary>What one feature keeps of a player. Its public properties are stored.</summary>
public abstract class PlayerPart
{
    /// <summary>Called when there is no data of the feature yet, because the player is new or the feature is.</summary>
    internal virtual void Begin(PlayerState player, DateTime now) { }

    /// <summary>Settles what happened while the player was away. Called before the profile is sent.</summary>
    internal virtual void CatchUp(ActionContext context) { }

    /// <summary>Called when the player's game has restarted: a fight that was running was interrupted, and the game will never report its end.</summary>
    internal virtual void BeginAnew(ActionContext context) { }

    /// <summary>Adds the feature's part of the profile, which the client reads at each start.</summary>
    internal virtual void Tell(JsonObject profile, PlayerState player, DateTime now) { }
}
