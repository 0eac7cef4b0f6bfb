using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class MailActions
{
    [Answers("MAIL.COUNT")]
    public static JsonObject Count(ActionContext context)
    {
        (int unread, int total) = context.Letters.Count(context.Player.Id, context.Now);
        return new JsonObject { ["unread"] = unread, ["total"] = total };
    }
}
