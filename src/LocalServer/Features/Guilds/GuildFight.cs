using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>A fight of a guild's member. While it is running, nobody else can fight the same find of the scouts.</summary>
/// <param name="Until">from then on neighbours fight the same boss again, and another member may fight the same find of the scouts</param>
/// <param name="Price">in crystals</param>
public sealed record GuildFight(string Token, string PlayerId, DateTime Until, int Price = 0)
{
    /// <summary>Additional time for loading, and for slow machines.</summary>
    static readonly TimeSpan s_Patience = TimeSpan.FromMinutes(2);

    /// <summary>How long after that the result still counts: the player's machine may fall asleep in the middle of the fight.</summary>
    static readonly TimeSpan s_LongestSleep = TimeSpan.FromDays(1);

    internal static GuildFight Begin(ActionContext context, int seconds, int price) =>
        new(Guid.NewGuid().ToString(), context.Player.Id, context.Now.AddSeconds(seconds) + s_Patience, price);

    /// <summary>Whether another member is fighting now. The player's own fight doesn't count: whoever has broken it off may begin again at once.</summary>
    internal bool IsInTheWayOf(ActionContext context) => PlayerId != context.Player.Id && IsOn(context.Now);

    internal bool IsOn(DateTime now) => Until > now;

    /// <summary>Tells who is fighting now, so that the player reads it before trying to begin a fight.</summary>
    internal void TellFighter(JsonObject told, ActionContext context)
    {
        if (IsInTheWayOf(context)) told["fighter"] = context.People.Find(PlayerId)?.Name;
    }

    /// <summary>
    /// Refuses the result of a fight that took too long. The player has already got its price back, so the reply tells how many crystals there are now.
    /// </summary>
    internal static RefusedException TooLate(ActionContext context, int code) =>
        new(code, "nobody waits for this fight any more", more: new() { ["crystals"] = context.Player.Purse.Crystals });

    internal PlayerState? Fighter(ActionContext context) => PlayerId == context.Player.Id ? context.Player : context.FindOther(PlayerId);

    internal bool IsAwaited(DateTime now) => Until + s_LongestSleep > now;
}
