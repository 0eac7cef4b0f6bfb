namespace Tyrmoria.Client;

// What other builds and servers of the game have beside it. A desktop has none of it: whoever brings one registers it before the game starts, and its
// screens are there.

/// <summary>A network where the player has friends.</summary>
public interface ISocialNetwork
{
    /// <summary>Who is logged in there; none: nobody.</summary>
    string? UserId { get; }

    bool HasPermission(string name);

    /// <param name="done">called once, whatever came of it</param>
    void Login(IReadOnlyList<string> permissions, Action done);

    void LogOut();

    /// <param name="done">called once; none when there is no answer</param>
    void Query(string path, Action<JsonObject?> done);
}

/// <summary>Knows whom the player has invited.</summary>
public interface IReferralService
{
    /// <param name="cursor">0 for the first page</param>
    /// <param name="done">called once; none when there is no answer</param>
    void GetFriends(int cursor, Action<JsonObject?> done);

    /// <inheritdoc cref="GetFriends"/>
    void GetLevelReward(string levelRewardId, int friendSupId, Action<JsonObject?> done);

    /// <param name="done">called once; true when it worked</param>
    void ShareLink(Action<bool> done);
}
