using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class BadgeActions
{
    /// <summary>The most badges of one kind, more than anybody looks at; the first ones are removed.</summary>
    const int Most = 2000, LongestId = 64;
    static readonly string[] s_Kinds = ["NewEquipment", "NewAvatars", "NewSouls", "NewHeroes"];

    [Answers("NOTIFICATIONS.LIST")]
    public static JsonObject List(ActionContext context) =>
        new(s_Kinds.Select(kind => KeyValuePair.Create<string, JsonNode?>(kind, Wire.Texts(context.Player.Badges.New.GetValueOrDefault(kind) ?? []))));

    [Answers("NOTIFICATIONS.CREATE")]
    public static JsonObject Create(ActionContext context)
    {
        string kind = context.Payload.Text("type");
        if (!s_Kinds.Contains(kind)) throw RefusedException.NotUnderstood("there is no such kind of badge");
        string[] added = context.Payload.Texts("ids");
        if (added.Any(static id => id.Length > LongestId)) throw RefusedException.NotUnderstood("nothing has so long an id");
        Dictionary<string, HashSet<string>> badges = context.Player.Badges.New;
        if (!badges.TryGetValue(kind, out HashSet<string>? ids)) badges[kind] = ids = [];
        ids.UnionWith(added);
        while (ids.Count > Most) ids.Remove(ids.First());
        return [];
    }

    [Answers("NOTIFICATIONS.DELETE")]
    public static JsonObject Delete(ActionContext context)
    {
        string[] seen = context.Payload.Texts("ids");
        foreach (HashSet<string> ids in context.Player.Badges.New.Values) ids.ExceptWith(seen);
        return [];
    }
}
