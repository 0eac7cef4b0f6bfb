namespace Tyrmoria.Client;

/// <summary>Friends who share a server need no network from outside: it knows everybody who plays there, and none of them has to allow it anything.</summary>
public sealed class ServerFriends : ISocialNetwork
{
    static readonly ServerFriends s_Instance = new();

    ServerFriends() { }

    /// <summary>None for whoever plays alone: no login has told him who he is to others.</summary>
    public static ServerFriends? Here => s_Instance.UserId is null ? null : s_Instance;

    public string? UserId => Authenticator.Instance.FacebookId;
    public bool HasPermission(string name) => true;
    public void Login(IReadOnlyList<string> permissions, Action done) => done();
    public void LogOut() { }

    public void Query(string path, Action<JsonObject?> done)
    {
        NetworkRequest call = ServerAPI.FriendsPlayers(RequestsManager.Instance.Token, reply => done(reply), _ =>
        {
            done(null);
            return true;
        });
        call.MaxCallbackRepeats = 1;
        RequestsManager.Instance.SendWithoutOrder(call);
    }
}
