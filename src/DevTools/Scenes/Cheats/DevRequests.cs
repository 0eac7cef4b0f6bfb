using System.Text.Json.Nodes;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// Sends a server of <see cref="DevServer"/> requests that no player may send. Afterwards the game restarts and reads the player's new state: nothing has to be
/// booked here, and nothing can be booked twice.
/// </summary>
static class DevRequests
{
    /// <param name="done">called instead of a restart of the game</param>
    public static void Give(string what, Action refused, Action? done = null) => Send(DevActions.GiveAction, new() { ["what"] = what }, refused, done);

    public static void Reach(JsonObject where, Action refused) => Send(DevActions.ReachAction, where, refused);

    /// <param name="what">see <see cref="DevActions.Refill"/></param>
    public static void Refill(string what, Action refused) => Send(DevActions.RefillAction, new() { ["what"] = what }, refused);

    /// <summary>The game isn't restarted, so the tickets are booked here as well.</summary>
    public static void RefillTickets(Action refused) => Send(DevActions.RefillAction, new() { ["what"] = "tickets" }, refused,
        static () => PlayerProfile.Instance.SetPvpTicketsAmount(GameData.Instance.PvPData.PvpTicketsAmount));

    public static void TellCurrencies(Action<JsonObject> done, Action refused) =>
        GameRequest.SendAction(DevActions.CurrenciesAction, [], reply => done(reply), error => IsRefused(error, refused));

    static void Send(string action, JsonObject payload, Action refused, Action? done = null) => GameRequest.SendAction(action, payload, _ =>
    {
        if (done is null) UIManager.Instance?.RestartGame();
        else done();
    }, error => IsRefused(error, refused));

    /// <summary>The game itself deals with a broken line; the tester is told what the server doesn't understand.</summary>
    static bool IsRefused(Error error, Action refused)
    {
        if (error.m_ServerErrorCode == 0) return false;
        refused();
        return true;
    }
}
