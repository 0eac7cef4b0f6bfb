using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class IdleGrindActions
{
    [Answers("IDLE_GRIND.INFO")]
    public static JsonObject Info(ActionContext context) => new()
    {
        ["instant_collect_price_step"] = 0,
        ["instant_collect_price_step_refresh_next"] = Wire.Time(context.Now.Date.AddDays(1)),
        ["recent_collect_timestamp"] = Wire.Time(context.Player.IdleGrind.Collected),
    };
}
