namespace Tyrmoria.Client;

/// <summary>One attempt to send a call over the wire. It only records what happened; attempts are pooled.</summary>
public abstract class NetRequestImpl
{
    public bool IsPooled { get; set; }
    /// <summary>Seconds from sending to the reply.</summary>
    public float ExecutionTime { get; protected set; }
    public long ContentLength { get; protected set; }
    public NetworkRequestStatus Status { get; protected set; }
    public int StatusCode { get; protected set; }
    public string? ResponseText { get; protected set; }
    public string? ErrorMessage { get; protected set; }
    public NetworkRequest? NetworkRequest { get; set; }
    /// <summary>-1 for a call without a number.</summary>
    public int m_Seq { get; set; } = -1;
    public string? m_Hmac { get; set; }

    public abstract void Abort();
    public abstract void Send();

    public virtual void Reset()
    {
        ExecutionTime = 0;
        ContentLength = 0;
        Status = NetworkRequestStatus.Initial;
        StatusCode = 0;
        ResponseText = null;
        ErrorMessage = null;
        NetworkRequest = null;
        m_Seq = -1;
        m_Hmac = null;
    }
}
