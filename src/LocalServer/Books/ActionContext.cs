using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What an action works with. Whatever it changes, of its player, of others, of the world or in tables, is saved with its
/// answer; a refusal or a mistake leaves everything as it was.
/// </summary>
public sealed partial class ActionContext(GameWorld world, PlayerState player, Payload payload)
{
    /// <summary>A call that is repeated may come so much later than the press.</summary>
    static readonly TimeSpan s_LatestPress = TimeSpan.FromHours(1);

    public PlayerState Player { get; } = player;
    public Payload Payload { get; } = payload;

    /// <summary>The game reads its profile once more after this answer, and counts its calls from 0 then.</summary>
    public bool BeginsCountAnew { get; set; }

    /// <summary>What all players share.</summary>
    public WorldState World => world.Ledgers.World;

    /// <summary>The same moment for the whole action.</summary>
    public DateTime Now { get; } = world.Now;

    /// <inheritdoc cref="WorldClock.OnTheWall"/>
    public DateTime OnTheWall(DateTime time) => world.OnTheWall(time);

    /// <summary>
    /// When the player pressed, where his call tells it. What begins anew each day has to know: the call may come after midnight, and the game has counted
    /// it for the day before, at that day's price.
    /// </summary>
    public DateTime PressedAt =>
        Helper.TryParseDateTime(Payload.TextOrNone("time"), out DateTime time) && time < Now && Now - time < s_LatestPress ? time : Now;

    public Random Dice => Chance.Dice;

    /// <summary>Another player; none when nobody has the id.</summary>
    public PlayerState? FindOther(string id) => world.Ledgers.Find(id);

    /// <summary>Another player, who must exist.</summary>
    public PlayerState Other(string id) => FindOther(id) ?? throw RefusedException.NotUnderstood("there is no such player");

    /// <summary>For the tables of features.</summary>
    public Database Database => world.Database;

    /// <summary>Settles what happened while the player was away. Letters come of it.</summary>
    public void CatchUp()
    {
        Letters.PutInOrder(() =>
        {
            foreach (PlayerPart part in Player.PartsThatCatchUp()) part.CatchUp(this);
        });
        Player.HasCaughtUp = true;
    }

    /// <summary>The same before his letters are told. It looks at nearly everything, so it is left out while nothing can have come since.</summary>
    public void CatchUpWithLetters()
    {
        if (!world.Ledgers.IsUpToDate(Player, Now)) CatchUp();
    }

    /// <summary>The same player with the payload of another action, for actions that carry others.</summary>
    internal ActionContext With(Payload other) => new(world, Player, other);

    /// <summary>What nobody answers is refused and named in the log.</summary>
    internal JsonObject Run(string action) =>
        FeatureCatalogue.Actions.TryGetValue(action, out ActionHandler? handler) ? handler(this)
            : throw new RefusedException(ErrorCode.Unanswered, "nobody answers it yet");
}
