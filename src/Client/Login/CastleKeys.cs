namespace Tyrmoria.Client;

/// <summary>
/// On a friend's server a key takes the place of a sign-in platform: a player who has written it down can go on with the same castle on another machine.
/// </summary>
public sealed class CastleKeys : IIdentitySource
{
    /// <summary>Keeps the key while the game restarts.</summary>
    public static CastleKeys Instance { get; } = new();

    PlatformIdentity? m_Identity;

    /// <summary>Sets the key that the player has entered, or the new one that the castle is about to get.</summary>
    public void Use(CastleKey key, bool isNew = false) => m_Identity = new(new JsonObject { ["key"] = key.Digits, ["is_new"] = isNew });

    public void SignIn(Action<PlatformIdentity?> done) => done(m_Identity);
}
