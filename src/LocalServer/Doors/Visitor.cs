namespace Tyrmoria.LocalServer;

/// <summary>The sender of a request: a game on the server's own machine, or a friend's game.</summary>
/// <param name="FriendId">null for the host</param>
/// <param name="Key">signs the sender's requests; the host's key never leaves the server's machine</param>
/// <param name="Address">the address at which the friend reaches the server; null for the host</param>
sealed record Visitor(string? FriendId, string Key, string ClientId, string? Address)
{
    public bool IsHost => FriendId is null;
}
