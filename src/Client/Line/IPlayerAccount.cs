namespace Tyrmoria.Client;

/// <summary>What the request line and the error reports need to know of the player. The player's profile is one.</summary>
public interface IPlayerAccount
{
    /// <summary>The profile was read; the token belongs to a player from then on.</summary>
    bool IsInited { get; }
    string? ProfileId { get; }
    /// <summary>The number that players give to the support.</summary>
    string? PlayerId { get; }
}
