namespace Tyrmoria.Client;

// Services that other builds and servers of the game have. The desktop game has none of them. A build that has one registers it before the game starts, and
// the screens for it appear.

/// <summary>A network where the player has friends.</summary>
public interface ISocialNetwork
{
    /// <summary>The id of the logged-in account; null if nobody is logged in.</summary>
    string? UserId { get; }

    bool HasPermission(string name);

    /// <param name="done">called once, whether the login has worked or not</param>
    void Login(IReadOnlyList<string> permissions, Action done);

    void LogOut();

    /// <param name="done">called once; gets null when there is no reply</param>
    void Query(string path, Action<JsonObject?> done);
}

/// <summary>Knows whom the player has invited.</summary>
public interface IReferralService
{
    /// <param name="cursor">0 for the first page</param>
    /// <param name="done">called once; gets null when there is no reply</param>
    void GetFriends(int cursor, Action<JsonObject?> done);

    /// <inheritdoc cref="GetFriends"/>
    void GetLevelReward(string levelRewardId, int friendSupId, Action<JsonObject?> done);

    /// <param name="done">called once; gets true when it worked</param>
    void ShareLink(Action<bool> done);
}
