using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>Somebody whom the player has invited to his own server.</summary>
/// <param name="Name">none before he has a castle there</param>
/// <param name="Time">when he was there last; of an invitation, when it was made</param>
public sealed record InvitedFriend(string Id, string? Name, string? Avatar, int Level, DateTime Time, bool HasCome, bool IsHere, bool IsForAll = false);

/// <summary>What the host asks of his own server: who may come in there. No other server answers him.</summary>
public static class GuestList
{
    public static event Action? OnInvited;

    /// <param name="done">gets the friends, and where they find this machine</param>
    public static void Ask(Action<IReadOnlyList<InvitedFriend>, string> done, OnError failed) =>
        Send(ServerAPI.CreateGet(ApiRoute.Friends, "", (JsonObject reply) =>
            done([.. (reply.Get<JsonArray>("friends") ?? []).OfType<JsonObject>().Select(Read)], reply.GetString("address", null) ?? ""), failed));

    /// <param name="done">gets the line for one friend</param>
    public static void Invite(string address, Action<string> done, OnError failed) => Send(ServerAPI.CreatePost(ApiRoute.FriendsInvite,
        Helper.WriteJson(new JsonObject { ["address"] = address }), reply =>
        {
            Authenticator.Instance.MeetFriends();
            OnInvited.RaiseSafely();
            done(reply.GetString("invitation", null) ?? "");
        }, failed));

    /// <param name="done">gets those who have come by an invitation for everybody, when that one was taken back</param>
    public static void ShutOut(string[] ids, Action<string[]> done, OnError failed) =>
        Send(ServerAPI.CreatePost(ApiRoute.FriendsShutOut, Helper.WriteJson(new JsonObject { ["ids"] = new JsonArray([.. ids]) }),
            reply => done([.. (reply.Get<JsonArray>("guests") ?? []).Select(static id => id!.ToString())]), failed));

    /// <summary>Nothing else waits for it, and the player tries again himself.</summary>
    static void Send(NetworkRequest call)
    {
        call.MaxCallbackRepeats = 1;
        RequestsManager.Instance.SendWithoutOrder(call);
    }

    static InvitedFriend Read(JsonObject friend) =>
        new(friend.Get<string>("id") ?? "", friend.GetString("name", null), friend.GetString("avatar", null), friend.GetInt("level", 1),
            friend.GetTime("seen", friend.GetTime("invited", DateTime.MinValue)), friend.GetBool("has_come", false), friend.GetBool("is_here", false),
            friend.GetBool("for_all", false));
}
