namespace Tyrmoria.LocalServer;

/// <summary>The red marks on everything that the player has not looked at yet.</summary>
[StoredAs("badges")]
public sealed class BadgesState : PlayerPart
{
    /// <summary>The ids of what is new, by their kind.</summary>
    public Dictionary<string, HashSet<string>> New { get; init; } = [];
}

partial class PlayerState { public BadgesState Badges => Part<BadgesState>(); }
