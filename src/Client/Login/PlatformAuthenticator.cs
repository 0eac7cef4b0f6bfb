namespace Tyrmoria.Client;

/// <summary>The player's identity, as a sign-in platform tells it.</summary>
/// <param name="Value">A text or an object, as the servers expect it of this platform.</param>
public sealed record PlatformIdentity(JsonNode Value, string? Email = null);

/// <summary>A platform that players can sign in with. A build for a device that has one registers it.</summary>
public interface IIdentitySource
{
    /// <param name="done">Called once; with null when the player refused or the platform failed.</param>
    void SignIn(Action<PlatformIdentity?> done);
}

/// <summary>Asks one sign-in platform at a time for the player's identity. Without a platform the answer is null.</summary>
public sealed class PlatformAuthenticator
{
    readonly Dictionary<AuthMode, IIdentitySource> m_Sources = [];
    Action<PlatformIdentity?>? m_IdentityRequestCallback;

    public void Register(AuthMode mode, IIdentitySource source) => m_Sources[mode] = source;
    public void Forget(AuthMode mode) => m_Sources.Remove(mode);

    /// <summary>The screens offer only what can work.</summary>
    public bool IsAvailable(AuthMode mode) => m_Sources.ContainsKey(mode);

    /// <summary>Without any, everybody is a guest and nobody needs to be asked.</summary>
    public bool HasAny => m_Sources.Count > 0;

    public void GetIdentityObject(AuthMode mode, Action<PlatformIdentity?> callback)
    {
        // The new callback is set before the old one is called, because the old caller may ask again at once.
        Action<PlatformIdentity?>? replaced = m_IdentityRequestCallback;
        m_IdentityRequestCallback = callback;
        replaced?.Invoke(null);
        if (!m_Sources.TryGetValue(mode, out IIdentitySource? source)) HandOver(callback, null);
        else source.SignIn(identity => HandOver(callback, identity));
    }

    /// <summary>Tells a caller that still waits that no identity will come: otherwise its dialog would stay locked.</summary>
    public void DropRequest()
    {
        if (m_IdentityRequestCallback is { } waiting) HandOver(waiting, null);
    }

    /// <summary>An answer that comes after its request was dropped is ignored.</summary>
    void HandOver(Action<PlatformIdentity?> asked, PlatformIdentity? identity)
    {
        if (m_IdentityRequestCallback != asked) return;
        m_IdentityRequestCallback = null;
        asked(identity);
    }
}
