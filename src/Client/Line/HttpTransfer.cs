using System.Net.Http;
using System.Text;
using WireMethod = System.Net.Http.HttpMethod;

namespace Tyrmoria.Client;

public enum HttpTransferState
{
    Initial,
    Processing,
    /// <summary>A reply came, whatever its status.</summary>
    Finished,
    Error,
    Aborted,
    ConnectionTimedOut,
    TimedOut,
}

/// <summary>One exchange over HTTP. It runs on other threads; its callbacks run on the frame loop.</summary>
public sealed class HttpTransfer(Uri address, HttpMethod method)
{
    const int LargestReply = 256 << 20;
    const int LargestPreparedReply = 16 << 20;

    static TimeSpan s_UsualConnectTimeout = TimeSpan.FromSeconds(20), s_UsualTimeout = TimeSpan.FromSeconds(20);

    static int s_UnderWay;

    /// <summary>Wraps the stream of each connection. A tool uses this to lose data on the way.</summary>
    public static Func<Stream, Stream> Wire { get; set; } = static connection => connection;

    readonly CancellationTokenSource m_Abort = new();

    /// <summary>The number of exchanges whose end the frame loop doesn't know yet.</summary>
    public static int UnderWay => Volatile.Read(ref s_UnderWay);

    public Uri Address { get; } = address;
    public HttpMethod Method { get; } = method;
    public string Body { get; init; } = "";
    public (string Name, string Value)[] Headers { get; init; } = [];
    public TimeSpan ConnectTimeout { get; init; } = s_UsualConnectTimeout;
    public TimeSpan Timeout { get; init; } = s_UsualTimeout;
    /// <summary>The timeout starts anew whenever data arrives: a slow connection may take as long as it needs.</summary>
    public bool IsPatient { get; init; }

    /// <summary>For long polling: the server replies when it has something to tell, so nothing has to wait for the end of this exchange.</summary>
    public bool IsListening { get; init; }

    /// <inheritdoc cref="HttpLine.For"/>
    public string? Fingerprint { get; init; }

    /// <summary>Called once, unless the transfer was aborted.</summary>
    public Action<HttpTransfer>? Completed { get; set; }
    /// <summary>Called with the number of bytes so far, and the total if the server tells it.</summary>
    public Action<long, long?>? Progress { get; set; }

    public HttpTransferState State { get; private set; }
    public int StatusCode { get; private set; }
    public long? ContentLength { get; private set; }
    public byte[] Content { get; private set; } = [];
    public Exception? Exception { get; private set; }
    /// <summary>Seconds from sending to the last piece of the reply.</summary>
    public float ExecutionTime { get; private set; }

    public bool IsSuccess => State == HttpTransferState.Finished && StatusCode is >= 200 and < 300;
    public string Text => Encoding.UTF8.GetString(Content);

    /// <summary>The default timeouts, for transfers that aren't calls of the request manager. The endpoint document contains them, in seconds.</summary>
    public static void SetUsualPatience(int connect, int total) =>
        (s_UsualConnectTimeout, s_UsualTimeout) = (TimeSpan.FromSeconds(Math.Clamp(connect, 1, 600)), TimeSpan.FromSeconds(Math.Clamp(total, 1, 600)));

    public void Send()
    {
        State = HttpTransferState.Processing;
        if (!IsListening) Interlocked.Increment(ref s_UnderWay);
        // Read now, because the game may be on another server when the exchange begins.
        GameConfig? server = GameConfig.Instance is { m_DoorPass: not null } config && config.IsServer(Address) ? config : null;
        HttpClient line = HttpLine.For(Fingerprint ?? server?.m_Fingerprint, IsListening);
        Task.Run(() => Exchange(line, server?.m_DoorPass));
    }

    public void Abort()
    {
        Completed = null;
        Progress = null;
        if (State <= HttpTransferState.Processing) State = HttpTransferState.Aborted;
        m_Abort.Cancel();
    }

    async Task Exchange(HttpClient line, string? pass)
    {
        Reply reply = new();
        long sent = ServerTime.Clock.GetTimestamp();
        using CancellationTokenSource patience = CancellationTokenSource.CreateLinkedTokenSource(m_Abort.Token);
        patience.CancelAfter(Timeout);
        try
        {
            using HttpRequestMessage request = CreateMessage(pass);
            using HttpResponseMessage response = await line.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, patience.Token);
            reply.Status = (int)response.StatusCode;
            reply.Length = response.Content.Headers.ContentLength;
            if (Method != HttpMethod.Head) reply.Content = await Receive(response.Content, reply.Length, patience);
            reply.State = HttpTransferState.Finished;
        }
        catch (Exception exception)
        {
            reply.Exception = exception;
            reply.State = exception.GetBaseException() is ConnectTimeoutException ? HttpTransferState.ConnectionTimedOut
                : patience.IsCancellationRequested ? HttpTransferState.TimedOut
                : HttpTransferState.Error;
        }
        reply.Seconds = (float)ServerTime.Clock.GetElapsedTime(sent).TotalSeconds;
        FrameLoop.Post(() => Take(reply));
        if (!IsListening) Interlocked.Decrement(ref s_UnderWay);
    }

    HttpRequestMessage CreateMessage(string? pass)
    {
        HttpRequestMessage request = new(Method switch
        {
            HttpMethod.Get => WireMethod.Get,
            HttpMethod.Post => WireMethod.Post,
            HttpMethod.Head => WireMethod.Head,
            _ => throw new ArgumentOutOfRangeException(nameof(Method), Method, "No such method"),
        }, Address);
        if (Method == HttpMethod.Post)
            request.Content = new StringContent(Body, Encoding.UTF8, "application/json") { Headers = { ContentType = new("application/json", "UTF-8") } };
        foreach ((string name, string value) in Headers) request.Headers.Add(name, value);
        if (pass is not null) request.Headers.Authorization = new("Bearer", pass);
        request.Options.Set(HttpLine.ConnectTimeout, ConnectTimeout);
        return request;
    }

    async Task<byte[]> Receive(HttpContent content, long? length, CancellationTokenSource patience)
    {
        using Stream stream = await content.ReadAsStreamAsync(patience.Token);
        using MemoryStream all = new(length is > 0 and < LargestPreparedReply ? (int)length : 0);
        byte[] piece = new byte[16 * 1024];
        for (int read; (read = await stream.ReadAsync(piece, patience.Token)) > 0;)
        {
            all.Write(piece, 0, read);
            if (all.Length > LargestReply) throw new HttpRequestException("The reply is too large");
            if (IsPatient) patience.CancelAfter(Timeout);
            if (Progress is not null)
            {
                long soFar = all.Length;
                FrameLoop.Post(() => Progress?.Invoke(soFar, length));
            }
        }
        return all.GetBuffer().Length == all.Length ? all.GetBuffer() : all.ToArray();
    }

    void Take(Reply reply)
    {
        if (State != HttpTransferState.Processing) return;
        (State, StatusCode, ContentLength, Content, Exception, ExecutionTime) =
            (reply.State, reply.Status, reply.Length, reply.Content, reply.Exception, reply.Seconds);
        Completed?.Invoke(this);
    }

    sealed class Reply
    {
        public HttpTransferState State;
        public int Status;
        public long? Length;
        public byte[] Content = [];
        public Exception? Exception;
        public float Seconds;
    }
}
