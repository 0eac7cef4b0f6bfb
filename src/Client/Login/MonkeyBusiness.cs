namespace Tyrmoria.Client;

/// <summary>A token with which the player logs in again within the hour without asking the sign-in platform once more.</summary>
public sealed class MonkeyBusiness
{
    static readonly TimeSpan s_Lifetime = TimeSpan.FromHours(1);

    string? m_Token;
    DateTime m_TokenExpireTime;

    public void Set(string? token)
    {
        m_Token = token;
        m_TokenExpireTime = ServerTime.UtcNow + s_Lifetime;
    }

    public bool TryGet(out string? token)
    {
        token = ServerTime.UtcNow < m_TokenExpireTime ? m_Token : null;
        return !string.IsNullOrEmpty(token);
    }

    public void Reset()
    {
        m_Token = null;
        m_TokenExpireTime = DateTime.MinValue;
    }
}
