namespace Tyrmoria.Client;

/// <summary>
/// On a friend's server a key takes the place of a sign-in platform: whoever has written it down goes on with his castle on another machine.
/// </summary>
public sealed class CastleKeys : IIdentitySource
{
    /// <summary>It remembers the key while the game begins anew.</summary>
    public static CastleKeys Instance { get; } = new();

    PlatformIdentity? m_Identity;

    /// <summary>The key that the player has entered counts from now on, or the one that his castle is about to get.</summary>
    public void Use(CastleKey key, bool isNew = false) => m_Identity = new(new JsonObject { ["key"] = key.Digits, ["is_new"] = isNew });

    public void SignIn(Action<PlatformIdentity?> done) => done(m_Identity);
}
