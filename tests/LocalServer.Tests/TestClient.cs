/*
 * Runs a game server inside the test process and talks to it over HTTP. A test starts the server,
 * logs a client in and sends actions. Each action carries the login's token, a running number and
 * a signature made with the server's own key. The client can also go around HTTP and work on the
 * player directly in the server's world, to prepare or inspect it. The folder and the clock
 * outlive a restart of the server, and the client asks for the address on each call.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text;
using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>A server on a free port with a folder of its own, and a hand that can be set back.</summary>
public sealed class TestServer : IAsyncDisposable
{
    /// <summary>
    /// Close and Open leave it alone, so a restarted server finds what the one before it wrote.
    /// Only DisposeAsync deletes it.
    /// </summary>
    public readonly string Folder = Directory.CreateTempSubdirectory("server").FullName;
    /// <summary>
    /// Stands at noon UTC until a test moves it; tests compare replies with times written out in
    /// full.
    /// </summary>
    public readonly Microsoft.Extensions.Time.Testing.FakeTimeProvider Clock = new(new DateTimeOffset(2026, 1, 5, 12, 0, 0, TimeSpan.Zero));
    GameServer? m_Server;

    /// <summary>
    /// Null between Close and Open: the exclamation mark only quiets the compiler.
    /// </summary>
    public GameServer Server => m_Server!;

    public static async Task<TestServer> Start()
    {
        TestServer server = new();
        await server.Open();
        return server;
    }

    public async Task Open(TimeSpan forward = default)
    {
        // Port 0 lets the system choose a free port, so servers can run side by side. The real one
        // is known only from Server.Address and may differ after a restart.
        m_Server = GameServer.Create(new ServerOptions { Url = "http://127.0.0.1:0", DataFolder = Folder, Clock = Clock, Forward = forward });
        await m_Server.Start();
        // All servers of a process read the same tables, and a test may open several.
        await m_Server.World.Reading;
    }

    /// <summary>As a game of this machine, which knows the pass of the server's door.</summary>
    public HttpClient NewLine() => NewLine(Server.Settings);

    public static HttpClient NewLine(ServerSettings settings) =>
        new() { DefaultRequestHeaders = { Authorization = new("Bearer", DoorPass.OfHost(settings.SigningKey)) } };

    public async Task Close()
    {
        // Closing twice does no harm, so a test may close the server itself before it is disposed.
        if (m_Server is not null) await m_Server.DisposeAsync();
        m_Server = null;
    }

    public async Task Restart(TimeSpan forward = default)
    {
        await Close();
        await Open(forward);
    }

    public async ValueTask DisposeAsync()
    {
        // The server works in the folder, so it has to stop before the folder goes.
        await Close();
        Directory.Delete(Folder, true);
    }
}

/// <summary>Speaks to the server as the game does: token, number, signature.</summary>
public sealed class TestClient(TestServer server) : IDisposable
{
    readonly HttpClient m_Http = server.NewLine();

    public string Token = "";
    public string Identity = "";
    public string PlayerId = "";
    public int Sequence;

    /// <summary>By which rules the server has answered the latest action.</summary>
    public JsonObject? Rules { get; private set; }

    string Url(string path) => server.Server.Address + path;

    public static async Task<TestClient> LogIn(TestServer server, string identity = "", string language = "English")
    {
        TestClient client = new(server) { Identity = identity };
        client.PlayerId = (string)(await client.Profile(language: language))["user_id"]!;
        return client;
    }

    /// <summary>Looks into the player's books, or changes them.</summary>
    internal T Ask<T>(Func<ActionContext, T> question)
    {
        GameWorld world = server.Server.World;
        // The player is looked up by PlayerId, which LogIn fills. A question that only changes
        // something returns any value, such as 0.
        return world.Transact(() => question(new ActionContext(world, world.Player(PlayerId), default)));
    }

    /// <summary>The game starts.</summary>
    public async Task<JsonObject> Profile(string more = "", string language = "English")
    {
        JsonObject reply = await Post("/auth/guest", new JsonObject { ["id"] = Identity, ["locale"] = language });
        (Token, Identity, Sequence) = ((string)reply["token"]!, (string)reply["id"]!, 0);
        return await Get($"/profile?token={Token}{more}");
    }

    public async Task<JsonObject> Get(string path) => await Read(await m_Http.GetAsync(Url(path)));
    public async Task<JsonObject> Post(string path, JsonObject body) => await Read(await m_Http.PostAsJsonAsync(Url(path), body));
    public Task<byte[]> Download(string address) => m_Http.GetByteArrayAsync(address);

    /// <summary>The next action of this client; the reply holds "code" when it was refused.</summary>
    public Task<JsonObject> Act(string type, JsonObject? payload = null) => Send(Sequence++, type, payload);

    public async Task<JsonObject> Send(int sequence, string type, JsonObject? payload, string? signature = null)
    {
        JsonObject envelope = new() { ["meta"] = new JsonObject { ["token"] = Token }, ["type"] = type };
        // A JSON node has one parent only: a payload sent once can't be put into a second
        // envelope. Pass a DeepClone to send it again.
        if (payload is not null) envelope["payload"] = payload;
        // The envelope becomes text once, because the signature has to cover exactly the
        // characters that are sent.
        JsonObject reply = await Read(await SendRaw(envelope.ToJsonString(), sequence, signature));
        // Taken out of the reply, so that tests see only the answer itself. Without "meta" the
        // earlier Rules stay.
        if (reply.Remove("meta", out JsonNode? rules)) Rules = rules!.AsObject();
        return reply;
    }

    public async Task<HttpResponseMessage> SendRaw(string body, int sequence, string? signature = null)
    {
        using HttpRequestMessage request = new(System.Net.Http.HttpMethod.Post, Url("/action")) { Content = new StringContent(body) };
        request.Headers.Add("seq", sequence.ToString());
        request.Headers.Add("hmac",
            signature ?? RequestSignature.Create(server.Server.Settings.SigningKey, Token, sequence, body, server.Server.Settings.ClientId));
        return await m_Http.SendAsync(request);
    }

    static async Task<JsonObject> Read(HttpResponseMessage response)
    {
        JsonObject reply = JsonNode.Parse(await response.Content.ReadAsStringAsync())!.AsObject();
        // Holds for each reply read here: a "code" comes with a status other than 200, and never
        // with 200. A breach fails the test at the call that met it.
        Assert.Equal(response.StatusCode != HttpStatusCode.OK, reply.ContainsKey("code"));
        return reply;
    }

    public void Dispose() => m_Http.Dispose();
}
