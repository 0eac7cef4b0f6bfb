using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class ArenaActions
{
    /// <summary>A season lasts from Monday to the end of Sunday.</summary>
    [Answers("PVP.SEASON")]
    public static JsonObject Season(ActionContext context)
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

    /// <summary>Nobody is ranked yet, so there are no prizes.</summary>
    [Answers("PVP.SEASON.BRACKETS")]
    public static JsonObject Brackets(ActionContext context) => new() { ["leader_rewards"] = new JsonArray(), ["bracket_rewards"] = new JsonArray() };
}
