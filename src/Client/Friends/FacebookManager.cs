namespace Tyrmoria.Client;

/// <summary>The player's friends: the network says who they are, the game server what has become of them here.</summary>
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

    /// <summary>That of the build. Without one, friends who share a server are a network of their own.</summary>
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

    /// <summary>Whoever is logged in there is the one whom the game server knows as this player.</summary>
    public bool IsConnectedToProfile() => IsLoggedIn() && Network!.UserId == Authenticator.Instance.FacebookId;

    /// <summary>The network has answered once, be it that there is nobody.</summary>
    public bool AreFriendsKnown => m_FriendsNextUpdateTime != default;

    /// <summary>What was heard of them is new enough to tell where they are.</summary>
    public bool AreFriendsFresh => m_FriendsNextUpdateTime > ServerTime.UtcNow + s_FriendsUpdateTimeout - s_News;

    public bool HasFriendsPermission() => IsLoggedIn() && Network!.HasPermission(FriendsPermission);

    /// <summary>First the player is only asked who he is. The second time, who his friends are.</summary>
    public void Login(Action done)
    {
        if (Network is { } network) network.Login(IsLoggedIn() ? [.. s_LoginPermissions, FriendsPermission] : s_LoginPermissions, done);
        else done();
    }

    public void LogOut() => Network?.LogOut();

    /// <summary>
    /// Answers by <see cref="OnFriendsUpdated"/>, at once when they are known. A network from outside isn't asked again for a while; friends on one server
    /// see who is here, and what has become of him, each time.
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
            // Silence says nothing about them: whoever looks again asks again.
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
