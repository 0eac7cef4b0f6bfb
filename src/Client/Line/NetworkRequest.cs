using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>
/// One server call: what to send and what to do with the answer. Read-only once it is queued; it ends exactly once, in success or in an error.
/// </summary>
public sealed class NetworkRequest
{
    public delegate void CallbackResponseJson(JsonObject reply);
    public delegate void CallbackResponseJsonWithTime(JsonObject reply, float seconds);
    public delegate void CallbackResponseRaw(int status, string text);
    public delegate void HeadCallback(long contentLength);

    /// <summary>True when the failure was dealt with and the call ends quietly.</summary>
    public delegate bool ErrorHandler(Error error);

    /// <summary>These markers stand for "as the global settings say".</summary>
    const int GlobalLimit = -1;
    static readonly TimeSpan s_GlobalTime = TimeSpan.MinValue;

    int m_CallbackRepeatTimeoutSecValue = GlobalLimit;
    int m_MaxCallbackRepeatsValue = GlobalLimit;
    TimeSpan m_ConnectTimeoutValue = s_GlobalTime;
    TimeSpan m_TimeoutValue = s_GlobalTime;

    public NetworkRequest(string url, HttpMethod method, ErrorHandler? failed = null)
    {
        m_Uri = Uri.TryCreate(url, UriKind.Absolute, out Uri? address) && GameServerInfo.IsSafe(address)
            ? address
            : throw new UriFormatException($"'{Redaction.Text(url)}' is no secure address of a server");
        m_Method = method;
        m_ErrorHandler = failed;
    }

    public NetworkRequest(string url, HttpMethod method, string body, CallbackResponseJson? done, ErrorHandler? failed = null)
        : this(url, method, failed)
    {
        m_Body = body;
        m_CallbackResponseJson = done;
    }

    public NetworkRequest(string url, HttpMethod method, string body, CallbackResponseJsonWithTime done, ErrorHandler? failed = null)
        : this(url, method, failed)
    {
        m_Body = body;
        m_CallbackResponseJsonWithTime = done;
    }

    public NetworkRequest(string url, HttpMethod method, string body, CallbackResponseRaw done, ErrorHandler? failed = null)
        : this(url, method, failed)
    {
        m_Body = body;
        CallbackResponse = done;
    }

    public static NetworkRequest Post(string url, string body, CallbackResponseJson? done, ErrorHandler? failed = null) =>
        new(url, HttpMethod.Post, body, done, failed);
    public static NetworkRequest Get(string url, CallbackResponseJson done, ErrorHandler? failed = null) =>
        new(url, HttpMethod.Get, "", done, failed);
    public static NetworkRequest Get(string url, CallbackResponseRaw done, ErrorHandler? failed = null) =>
        new(url, HttpMethod.Get, "", done, failed);
    public static NetworkRequest Get(string url, CallbackResponseJsonWithTime done, ErrorHandler? failed = null) =>
        new(url, HttpMethod.Get, "", done, failed);
    public static NetworkRequest Head(string url, HeadCallback done, ErrorHandler? failed = null) =>
        new(url, HttpMethod.Head, failed) { CallbackHead = done };

    public Uri m_Uri { get; }
    public string m_Body { get; } = "";
    public HttpMethod m_Method { get; }
    public CallbackResponseJson? m_CallbackResponseJson { get; }
    public CallbackResponseJsonWithTime? m_CallbackResponseJsonWithTime { get; }
    public ErrorHandler? m_ErrorHandler { get; }

    /// <summary>Carries a sequence number and a signature.</summary>
    public bool IsSeqRequired { get; set; }
    /// <summary>Waits its turn in the queue of ordered calls.</summary>
    public bool IsOrdered { get; set; }
    /// <summary>Goes to a game or central server, whose error replies are objects with a numeric "code".</summary>
    public bool IsServerApiRequest { get; set; }
    /// <summary>For long polling: the server replies when it has something to tell.</summary>
    public bool IsListening { get; init; }
    /// <summary>Shown with the call in error reports.</summary>
    public object? UserData { get; set; }

    public CallbackResponseRaw? CallbackResponse { get; set; }
    public HeadCallback? CallbackHead { get; set; }

    public int CallbackRepeatTimeoutSec
    {
        get => m_CallbackRepeatTimeoutSecValue < 0 ? RequestsGlobalSettings.CallbackRepeatTimeout : m_CallbackRepeatTimeoutSecValue;
        set => m_CallbackRepeatTimeoutSecValue = value;
    }

    public int MaxCallbackRepeats
    {
        get => m_MaxCallbackRepeatsValue < 0 ? RequestsGlobalSettings.MaxCallbackRepeats : m_MaxCallbackRepeatsValue;
        set => m_MaxCallbackRepeatsValue = value;
    }

    public TimeSpan ConnectTimeout
    {
        get => m_ConnectTimeoutValue == s_GlobalTime ? RequestsGlobalSettings.ConnectTimeout : m_ConnectTimeoutValue;
        set => m_ConnectTimeoutValue = value;
    }

    public TimeSpan Timeout
    {
        get => m_TimeoutValue == s_GlobalTime ? RequestsGlobalSettings.Timeout : m_TimeoutValue;
        set => m_TimeoutValue = value;
    }
}
