using System.Collections.Concurrent;
using System.Net;
using System.Net.Http;
using System.Net.Sockets;

namespace Tyrmoria.Game.Tests;

/// <summary>Stands before a real server, hands everything on, and answers itself where the test wants trouble.</summary>
sealed class TroubledServer : IDisposable
{
    readonly HttpListener m_Listener = new();
    readonly HttpClient m_Line = new();
    readonly string m_Server;
    readonly ConcurrentDictionary<string, ConcurrentQueue<(int Status, string Text)>> m_Troubles = new();

    public TroubledServer(string server)
    {
        m_Server = server;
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

    /// <summary>The next calls whose path begins like this get these answers; those after them reach the server.</summary>
    public void Answer(string path, params ReadOnlySpan<(int Status, string Text)> answers) => m_Troubles[path] = new([.. answers]);

    async Task Serve()
    {
        while (m_Listener.IsListening)
        {
            try
            {
                HttpListenerContext call = await m_Listener.GetContextAsync();
                _ = Task.Run(() => Reply(call));
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException) { }
        }
    }

    async Task Reply(HttpListenerContext call)
    {
        HttpListenerRequest request = call.Request;
        byte[] content;
        if (m_Troubles.FirstOrDefault(trouble => request.RawUrl!.StartsWith(trouble.Key, StringComparison.Ordinal)).Value
            ?.TryDequeue(out (int Status, string Text) trouble) == true)
        {
            call.Response.StatusCode = trouble.Status;
            content = System.Text.Encoding.UTF8.GetBytes(trouble.Text);
        }
        else
        {
            using HttpRequestMessage forward = new(new(request.HttpMethod), m_Server + request.RawUrl);
            // The server then names this address as its own.
            forward.Headers.Host = request.UserHostName;
            foreach (string header in (string[])["seq", "hmac", "Authorization"])
                if (request.Headers[header] is { } value) forward.Headers.Add(header, value);
            if (request.HasEntityBody) forward.Content = new StreamContent(request.InputStream);
            using HttpResponseMessage answer = await m_Line.SendAsync(forward);
            call.Response.StatusCode = (int)answer.StatusCode;
            content = await answer.Content.ReadAsByteArrayAsync();
        }
        call.Response.ContentLength64 = content.Length;
        if (request.HttpMethod != "HEAD") call.Response.OutputStream.Write(content);
        call.Response.Close();
    }

    public void Dispose()
    {
        m_Listener.Close();
        m_Line.Dispose();
    }
}
