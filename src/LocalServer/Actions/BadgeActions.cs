using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The red marks on what the player has not looked at yet.</summary>
static class BadgeActions
{
    const int Most = 2000;
    static readonly string[] s_Kinds = ["NewEquipment", "NewAvatars", "NewSouls", "NewHeroes"];

    public static JsonObject List(ActionContext context) =>
        new(s_Kinds.Select(kind => KeyValuePair.Create<string, JsonNode?>(kind, ProfileReply.Texts(context.Player.Badges.GetValueOrDefault(kind) ?? []))));

    public static JsonObject Create(ActionContext context)
    {
        string kind = context.Payload.Text("type");
        if (!s_Kinds.Contains(kind)) throw RefusedException.OutOfStep("there is no such kind of badge");
        if (!context.Player.Badges.TryGetValue(kind, out HashSet<string>? ids)) context.Player.Badges[kind] = ids = [];
        ids.UnionWith(context.Payload.Texts("ids"));
        return ids.Count <= Most ? [] : throw RefusedException.OutOfStep("so many new things cannot be");
    }

    public static JsonObject Delete(ActionContext context)
    {
        string[] seen = context.Payload.Texts("ids");
        foreach (HashSet<string> ids in context.Player.Badges.Values) ids.ExceptWith(seen);
        return [];
    }
}
