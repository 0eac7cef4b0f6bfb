using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Somebody of the guild fights. Against what the scouts have found nobody else does meanwhile.</summary>
/// <param name="Until">from then on neighbours go on, and other players may take his place there</param>
/// <param name="Price">in crystals</param>
public sealed record GuildFight(string Token, string PlayerId, DateTime Until, int Price = 0)
{
    /// <summary>For loading, and for whoever has a slow machine.</summary>
    static readonly TimeSpan s_Patience = TimeSpan.FromMinutes(2);

    /// <summary>His machine may fall asleep in the middle of the fight. Neighbours wait so long for his result, and come afterwards.</summary>
    static readonly TimeSpan s_LongestSleep = TimeSpan.FromDays(1);

    internal static GuildFight Begin(ActionContext context, int seconds, int price) =>
        new(Guid.NewGuid().ToString(), context.Player.Id, context.Now.AddSeconds(seconds) + s_Patience, price);

    /// <summary>Whoever has broken off his own fight may begin anew at once.</summary>
    internal bool IsInTheWayOf(ActionContext context) => PlayerId != context.Player.Id && IsOn(context.Now);

    internal bool IsOn(DateTime now) => Until > now;

    /// <summary>Whoever wants to fight as well reads who is there before he presses.</summary>
    internal void TellFighter(JsonObject told, ActionContext context)
    {
        if (IsInTheWayOf(context)) told["fighter"] = context.People.Find(PlayerId)?.Name;
    }

    /// <summary>For whoever was too slow. By then he has his price again, and learns from this how many crystals that makes.</summary>
    internal static RefusedException TooLate(ActionContext context, int code) =>
        new(code, "nobody waits for this fight any more", more: new() { ["crystals"] = context.Player.Purse.Crystals });

    internal PlayerState? Fighter(ActionContext context) => PlayerId == context.Player.Id ? context.Player : context.FindOther(PlayerId);

    internal bool IsAwaited(DateTime now) => Until + s_LongestSleep > now;
}
