using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class OfferActions
{
    /// <summary>None are made yet.</summary>
    [Answers("OFFER.FETCH")]
    public static JsonObject List(ActionContext context) => new() { ["offers"] = new JsonArray() };
}
