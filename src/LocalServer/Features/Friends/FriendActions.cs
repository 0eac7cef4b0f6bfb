using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Everybody who was invited to a server is a friend of all others there.</summary>
static class FriendActions
{
    const int MostFriends = 100;

    /// <summary>Whoever was here last stands first.</summary>
    public static List<string> RealPlayers(ActionContext context) => context.Database.Query(
        "select id from players where id <> $1 and id not in (select value from json_each($2)) order by seen desc limit $3",
        static row => row.GetString(0), context.Player.Id, JsonSerializer.Serialize(context.World.Neighbours.Ids), MostFriends);

    [Answers("FB.LIST.FRIENDS")]
    public static JsonObject List(ActionContext context)
    {
        HashSet<string> asked = [.. context.Payload.Texts("ids")];
        return new JsonObject
        {
            ["res"] = Wire.List(RealPlayers(context).Where(asked.Contains).Select(context.People.Find).OfType<Person>(), friend => new JsonObject
            {
                ["fb"] = friend.Id, ["platform_id"] = friend.Id, ["name"] = friend.Name, ["guild_name"] = context.GuildName(friend.GuildId),
                ["avatar_id"] = friend.AvatarId, ["level"] = friend.Level, ["last_online"] = Wire.Time(context.LastSeen(friend.Id)),
            }),
        };
    }
}
