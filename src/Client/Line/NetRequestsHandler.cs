namespace Tyrmoria.Client;

/// <summary>Attempts are used again and again.</summary>
public sealed class NetRequestsHandler
{
    readonly Stack<NetRequestImpl> m_NetRequestsPool = new();

    /// <summary>The wire below all calls. Previews and tests of screens put a <see cref="ScriptedLine"/> in its place.</summary>
    public static Func<NetRequestImpl>? Line
    {
        get;
        set
        {
            field = value;
            s_Generation++;
        }
    }

    static int s_Generation;
    int m_Generation;

    public NetRequestImpl CreateNetRequest()
    {
        if (m_Generation != s_Generation)
        {
            // Attempts of the line before lead elsewhere.
            m_NetRequestsPool.Clear();
            m_Generation = s_Generation;
        }
        NetRequestImpl attempt = m_NetRequestsPool.TryPop(out NetRequestImpl? idle) ? idle : Line?.Invoke() ?? new HttpNetRequest();
        attempt.Reset();
        attempt.IsPooled = false;
        return attempt;
    }

    public void RecycleNetRequest(NetRequestImpl attempt)
    {
        if (attempt.IsPooled) return;
        attempt.Abort();
        attempt.Reset();
        attempt.IsPooled = true;
        m_NetRequestsPool.Push(attempt);
    }
}
