namespace Tyrmoria.LocalServer;

/// <summary>Who calls: a game of the machine that the server works on, or a friend's.</summary>
/// <param name="FriendId">none for the host</param>
/// <param name="Key">signs his actions; the server's own one never leaves its machine</param>
/// <param name="Address">the server as he reaches it; none where he has called it by its own</param>
sealed record Visitor(string? FriendId, string Key, string ClientId, string? Address)
{
    public bool IsHost => FriendId is null;
}
