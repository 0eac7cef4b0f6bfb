namespace Tyrmoria.Client;

/// <summary>One attempt to send a call over the wire. It only records what happened.</summary>
/// <param name="seq">-1 for a call without a number.</param>
public abstract class NetRequestImpl(NetworkRequest call, int seq, string? hmac)
{
    /// <summary>Makes the attempts of all calls. Previews and tests of screens put a <see cref="ScriptedLine"/> in the place of HTTP.</summary>
    public static Func<NetworkRequest, int, string?, NetRequestImpl>? Line { get; set; }

    public static NetRequestImpl Create(NetworkRequest call, int seq = -1, string? hmac = null) =>
        Line?.Invoke(call, seq, hmac) ?? new HttpNetRequest(call, seq, hmac);

    /// <summary>Seconds from sending to the reply.</summary>
    public float ExecutionTime { get; protected set; }
    public long ContentLength { get; protected set; }
    public NetworkRequestStatus Status { get; protected set; }
    public int StatusCode { get; protected set; }
    public string? ResponseText { get; protected set; }
    public string? ErrorMessage { get; protected set; }
    public NetworkRequest NetworkRequest { get; } = call;
    public int m_Seq { get; } = seq;
    public string? m_Hmac { get; } = hmac;

    public abstract void Abort();
    public abstract void Send();
}
