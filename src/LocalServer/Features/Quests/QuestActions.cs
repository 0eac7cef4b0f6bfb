using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class QuestActions
{
    /// <summary>There are no quests yet. The calendar's first day can be collected at once.</summary>
    [Answers("QUESTS.LIST")]
    public static JsonObject List(ActionContext context) => new()
    {
        ["main"] = new JsonArray(),
        ["daily"] = new JsonArray(),
        ["repetitive"] = new JsonArray(),
        ["login"] = new JsonObject { ["cycle"] = 0, ["stage"] = 0, ["next_reward"] = Wire.Time(context.Player.CreatedAt.AddDays(-1)) },
    };
}
