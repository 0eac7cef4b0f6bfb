using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class DungeonActions
{
    /// <summary>None can be entered yet.</summary>
    [Answers("DUNGEONS.LIST")]
    public static JsonObject List(ActionContext context) => new() { ["dungeons"] = new JsonArray(), ["attempts"] = 0, ["buy_attempts_price"] = 0 };
}
