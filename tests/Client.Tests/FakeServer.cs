using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tyrmoria.Client.Tests;

/// <summary>A real HTTP server on a free port whose answers the test writes down, one a call; the last one stays.</summary>
public sealed class FakeServer : IDisposable
{
    public sealed record Call(string Method, string Path, string Query, string Body, string? Seq, string? Hmac);

    /// <param name="Status">0 breaks the connection off in the middle of the answer, -1 never answers.</param>
    public sealed record Answer(int Status, string Text);

    readonly HttpListener m_Listener = new();
    readonly ConcurrentDictionary<string, ConcurrentQueue<Answer>> m_Answers = new();

    public FakeServer()
    {
        using (TcpListener free = new(IPAddress.Loopback, 0))
        {
            free.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}";
        }
        m_Listener.Prefixes.Add(Address + "/");
        m_Listener.Start();
        Task.Run(Serve);
    }

    public string Address { get; }
    public ConcurrentQueue<Call> Calls { get; } = new();

    public Call[] CallsOf(string path) => [.. Calls.Where(call => call.Path == path)];

    public void Answers(string path, params (int Status, string Text)[] answers) =>
        m_Answers[path] = new ConcurrentQueue<Answer>(answers.Select(answer => new Answer(answer.Status, answer.Text)));

    async Task Serve()
    {
        while (m_Listener.IsListening)
        {
            try { Reply(await m_Listener.GetContextAsync()); }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException) { }
        }
    }

    void Reply(HttpListenerContext context)
    {
        HttpListenerRequest request = context.Request;
        string body = new StreamReader(request.InputStream, Encoding.UTF8).ReadToEnd();
        string path = request.Url!.AbsolutePath;
        Calls.Enqueue(new Call(request.HttpMethod, path, request.Url.Query, body, request.Headers["seq"], request.Headers["hmac"]));

        Answer answer = new(404, "");
        if (m_Answers.TryGetValue(path, out ConcurrentQueue<Answer>? answers) && answers.TryPeek(out Answer? next))
        {
            answer = next;
            if (answers.Count > 1) answers.TryDequeue(out _);
        }
        if (answer.Status == -1) return;
        if (answer.Status == 0)
        {
            context.Response.ContentLength64 = 100;
            context.Response.OutputStream.WriteByte(0);
            context.Response.Abort();
            return;
        }
        context.Response.StatusCode = answer.Status;
        byte[] content = Encoding.UTF8.GetBytes(answer.Text);
        context.Response.ContentLength64 = content.Length;
        if (request.HttpMethod != "HEAD") context.Response.OutputStream.Write(content);
        context.Response.Close();
    }

    public void Dispose() => m_Listener.Close();
}
