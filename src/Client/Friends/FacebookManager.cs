namespace Tyrmoria.Client;

/// <summary>The player's friends: a social network tells their ids, and the game server tells their names, levels and guilds in this game.</summary>
public sealed class FacebookManager : GameManagerSingleton<FacebookManager>, IGameManager
{
    public const string FriendsPermission = "user_friends";
    const string FriendsQuery = "me/friends?fields=id,picture.height(150).width(150)&limit=50";

    static readonly string[] s_LoginPermissions = ["public_profile", "email"];
    static readonly TimeSpan s_FriendsUpdateTimeout = TimeSpan.FromMinutes(10), s_News = TimeSpan.FromMinutes(1);

    public static event Action<IReadOnlyList<FbFriendInfo>>? OnFriendsUpdated;

    readonly List<FbFriendInfo> m_Friends = [];
    DateTime m_FriendsNextUpdateTime;
    bool m_IsUpdatingFriends;

    /// <summary>The social network of this build. If it has none, the players of a shared server are a network of their own.</summary>
    public ISocialNetwork? Network { get => field ?? ServerFriends.Here; set; }

    /// <summary>The pictures that friends have in the network.</summary>
    public FriendPictures Pictures { get; } = new();

    public void Reset()
    {
        m_Friends.Clear();
        m_FriendsNextUpdateTime = default;
        m_IsUpdatingFriends = false;
        Pictures.Reset();
    }

    public bool IsLoggedIn() => !string.IsNullOrEmpty(Network?.UserId);

    /// <summary>The account that is logged in to the network is the one that the game server has linked to this player.</summary>
    public bool IsConnectedToProfile() => IsLoggedIn() && Network!.UserId == Authenticator.Instance.FacebookId;

    /// <summary>The network has answered once, even if the player has no friends there.</summary>
    public bool AreFriendsKnown => m_FriendsNextUpdateTime != default;

    /// <summary>The last reply is recent enough to tell whether friends are online.</summary>
    public bool AreFriendsFresh => m_FriendsNextUpdateTime > ServerTime.UtcNow + s_FriendsUpdateTimeout - s_News;

    public bool HasFriendsPermission() => IsLoggedIn() && Network!.HasPermission(FriendsPermission);

    /// <summary>The first login only asks for the player's identity, the second one also for the list of friends.</summary>
    public void Login(Action done)
    {
        if (Network is { } network) network.Login(IsLoggedIn() ? [.. s_LoginPermissions, FriendsPermission] : s_LoginPermissions, done);
        else done();
    }

    public void LogOut() => Network?.LogOut();

    /// <summary>
    /// Raises <see cref="OnFriendsUpdated"/> with the result, at once if the friends are known already. A real social network isn't asked again for a while.
    /// A shared server is asked each time, because its reply also tells who is online now.
    /// </summary>
    public void TryUpdateFriends()
    {
        if (m_IsUpdatingFriends || Network is not { } network) return;
        if (ServerTime.UtcNow < m_FriendsNextUpdateTime)
        {
            OnFriendsUpdated.RaiseSafely(m_Friends);
            if (network is not ServerFriends) return;
        }
        m_IsUpdatingFriends = true;
        network.Query(FriendsQuery, Take);
    }

    void Take(JsonObject? told)
    {
        if (told is null)
        {
            // Without a reply the known friends stay, and the next call asks again.
            m_IsUpdatingFriends = false;
            OnFriendsUpdated.RaiseSafely(m_Friends);
            return;
        }
        m_Friends.Clear();
        List<string> ids = [];
        told.ReadEach("data", friend =>
        {
            if (friend.Get<string>("id") is not { Length: > 0 } id) return;
            ids.Add(id);
            if (friend.Get<JsonObject>("picture")?.Get<JsonObject>("data") is { } picture && !picture.GetBool("is_silhouette"))
                Pictures.Know(id, picture.Get<string>("url"));
        });
        if (ids.Count == 0)
        {
            FinishUpdatingFriends();
            return;
        }
        GameRequest.SocialGetFbFriends(ids, reply =>
        {
            reply.ReadEach("res", json => m_Friends.Add(new FbFriendInfo(json)));
            FinishUpdatingFriends();
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.NoFriends) return false;
            FinishUpdatingFriends();
            return true;
        });
    }

    void FinishUpdatingFriends()
    {
        m_FriendsNextUpdateTime = ServerTime.UtcNow + s_FriendsUpdateTimeout;
        m_IsUpdatingFriends = false;
        OnFriendsUpdated.RaiseSafely(m_Friends);
    }
}
