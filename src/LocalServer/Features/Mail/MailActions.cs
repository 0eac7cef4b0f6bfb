using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class MailActions
{
    /// <summary>Nobody writes yet.</summary>
    [Answers("MAIL.COUNT")]
    public static JsonObject Count(ActionContext context) => new() { ["unread"] = 0, ["total"] = 0 };
}
