using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>A friend invited to the player's own server.</summary>
/// <param name="Name">null until the friend has a castle there</param>
/// <param name="Time">when the friend was there last; before the first visit, when the invitation was made</param>
public sealed record InvitedFriend(string Id, string? Name, string? Avatar, int Level, DateTime Time, bool HasCome, bool IsHere, bool IsForAll = false);

/// <summary>Requests that tell the host's own server who may join it. Other servers refuse them.</summary>
public static class GuestList
{
    public static event Action? OnInvited;

    /// <param name="done">gets the invited friends, and the address at which they reach this machine</param>
    public static void Ask(Action<IReadOnlyList<InvitedFriend>, string> done, OnError failed) =>
        Send(ServerAPI.CreateGet(ApiRoute.Friends, "", (JsonObject reply) =>
            done([.. (reply.Get<JsonArray>("friends") ?? []).OfType<JsonObject>().Select(Read)], reply.GetString("address", null) ?? ""), failed));

    /// <param name="done">gets the invitation: a line of text for one friend</param>
    public static void Invite(string address, Action<string> done, OnError failed) => Send(ServerAPI.CreatePost(ApiRoute.FriendsInvite,
        Helper.WriteJson(new JsonObject { ["address"] = address }), reply =>
        {
            Authenticator.Instance.MeetFriends();
            OnInvited.RaiseSafely();
            done(reply.GetString("invitation", null) ?? "");
        }, failed));

    /// <param name="done">gets the ids of the friends who have joined with an invitation for everybody, if such an invitation was taken back</param>
    public static void ShutOut(string[] ids, Action<string[]> done, OnError failed) =>
        Send(ServerAPI.CreatePost(ApiRoute.FriendsShutOut, Helper.WriteJson(new JsonObject { ["ids"] = new JsonArray([.. ids]) }),
            reply => done([.. (reply.Get<JsonArray>("guests") ?? []).Select(static id => id!.ToString())]), failed));

    /// <summary>Repeated only once: nothing else waits for the reply, and the player can try again.</summary>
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
