using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What an action works with. Everything that it changes (players, the world, tables) is saved together with its reply. A refusal or an exception leaves
/// everything as it was.
/// </summary>
public sealed partial class ActionContext(GameWorld world, PlayerState player, Payload payload)
{
    /// <summary>A repeated call may arrive up to this much later than the player's press.</summary>
    static readonly TimeSpan s_LatestPress = TimeSpan.FromHours(1);

    public PlayerState Player { get; } = player;
    public Payload Payload { get; } = payload;

    /// <summary>Whether the client reads its profile again after this reply, and then numbers its calls from 0.</summary>
    public bool BeginsCountAnew { get; set; }

    /// <summary>What all players share.</summary>
    public WorldState World => world.Ledgers.World;

    /// <summary>The time of the action; it stays the same until the action has ended.</summary>
    public DateTime Now { get; } = world.Now;

    /// <inheritdoc cref="WorldClock.OnTheWall"/>
    public DateTime OnTheWall(DateTime time) => world.OnTheWall(time);

    /// <summary>
    /// When the player pressed the button, if the call says so, otherwise <see cref="Now"/>. For everything that begins anew each day: the call may arrive
    /// after midnight, although the game has counted it for the day before, at that day's price.
    /// </summary>
    public DateTime PressedAt =>
        Helper.TryParseDateTime(Payload.TextOrNone("time"), out DateTime time) && time < Now && Now - time < s_LatestPress ? time : Now;

    public Random Dice => Chance.Dice;

    /// <summary>Another player; null when there is no player with this id.</summary>
    public PlayerState? FindOther(string id) => world.Ledgers.Find(id);

    /// <summary>Another player, who must exist.</summary>
    public PlayerState Other(string id) => FindOther(id) ?? throw RefusedException.NotUnderstood("there is no such player");

    /// <summary>For features that have tables of their own.</summary>
    public Database Database => world.Database;

    /// <summary>Settles what happened while the player was away. This may bring letters.</summary>
    public void CatchUp()
    {
        Letters.PutInOrder(() =>
        {
            foreach (PlayerPart part in Player.PartsThatCatchUp()) part.CatchUp(this);
        });
        Player.HasCaughtUp = true;
    }

    /// <summary>
    /// Calls <see cref="CatchUp"/> before the player's letters are listed. It reads nearly everything, so it is skipped while nothing can have changed since
    /// the last time.
    /// </summary>
    public void CatchUpWithLetters()
    {
        if (!world.Ledgers.IsUpToDate(Player, Now)) CatchUp();
    }

    /// <summary>The same player with the payload of another action, for actions that contain other actions.</summary>
    internal ActionContext With(Payload other) => new(world, Player, other);

    /// <summary>Runs an action. One that no feature answers is refused and named in the log.</summary>
    internal JsonObject Run(string action) =>
        FeatureCatalogue.Actions.TryGetValue(action, out ActionHandler? handler) ? handler(this)
            : throw new RefusedException(ErrorCode.Unanswered, "nobody answers it yet");
}
