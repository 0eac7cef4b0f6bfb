namespace Tyrmoria.Core;

/// <summary>Attempts are used again and again.</summary>
public sealed class NetRequestsHandler
{
    readonly Stack<NetRequestImpl> m_NetRequestsPool = new();

    public NetRequestImpl CreateNetRequest()
    {
        NetRequestImpl attempt = m_NetRequestsPool.TryPop(out NetRequestImpl? idle) ? idle : new HttpNetRequest();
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
