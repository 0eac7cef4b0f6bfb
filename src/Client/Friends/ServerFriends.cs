namespace Tyrmoria.Client;

/// <summary>
/// The players of a shared server as a social network: the server knows all of them, so nobody has to log in anywhere or to give a permission.
/// </summary>
public sealed class ServerFriends : ISocialNetwork
{
    static readonly ServerFriends s_Instance = new();

    ServerFriends() { }

    /// <summary>Null while the player is alone on the server: then no login has brought an id that friends could know.</summary>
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
