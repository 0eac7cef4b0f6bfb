using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Lists that the start and the castle ask for. Their features are not built yet, so they are empty, in the right shape.</summary>
static class ListActions
{
    public static JsonObject Quests(ActionContext _) => new() { ["main"] = new JsonArray(), ["daily"] = new JsonArray(), ["repetitive"] = new JsonArray(), ["login"] = new JsonObject { ["cycle"] = 0, ["stage"] = 0 } };
    public static JsonObject Offers(ActionContext _) => new() { ["offers"] = new JsonArray() };
    public static JsonObject Dungeons(ActionContext _) => new() { ["dungeons"] = new JsonArray(), ["attempts"] = 0, ["buy_attempts_price"] = 0 };
    public static JsonObject MailCount(ActionContext _) => new() { ["unread"] = 0, ["total"] = 0 };
    public static JsonObject PvpBrackets(ActionContext _) => new() { ["leader_rewards"] = new JsonArray(), ["bracket_rewards"] = new JsonArray() };

    /// <summary>A season lasts from Monday to the end of Sunday.</summary>
    public static JsonObject PvpSeason(ActionContext context)
    {
        DateTime monday = context.Now.Date.AddDays(-(((int)context.Now.DayOfWeek + 6) % 7));
        return new JsonObject
        {
            ["current_season_start"] = Wire.Time(monday),
            ["current_season_end"] = Wire.Time(monday.AddDays(7)),
            ["next_season_start"] = Wire.Time(monday.AddDays(7)),
            ["leaders"] = new JsonArray(),
        };
    }

    public static JsonObject IdleGrind(ActionContext context) => new()
    {
        ["instant_collect_price_step"] = 0,
        ["instant_collect_price_step_refresh_next"] = Wire.Time(context.Now.Date.AddDays(1)),
        ["recent_collect_timestamp"] = Wire.Time(context.Now),
    };
}
