namespace Tyrmoria.LocalServer;

/// <summary>
/// Every address of the server, and who answers there. A plain table: the framework's own routing takes a tenth of a second
/// before the first answer, and the game waits for that one.
/// </summary>
static class Routes
{
    delegate Reply Answer(HttpRequest request, byte[] body);

    const string Files = "/static/balance/";

    /// <summary>Every start begins with them. All others wait until the balance has been read.</summary>
    static readonly string[] s_First = ["/static/endpoints/production.json", "/endpoints/production.json", "/allGreekToMe"];

    public static void Map(WebApplication application, GameWorld world, TimeProvider clock)
    {
        Chat chat = new(world, clock, application.Lifetime.ApplicationStopping);
        Dictionary<string, Answer> answers = Table(world);
        application.Run(async context =>
        {
            Reply reply = await GuardAgainstFailures(context, async () =>
            {
                Reply found = await Find(context);
                // Nobody is told what a power cut could still take back, also not about others.
                await world.Database.OnDisk();
                return found;
            });
            await reply.Send(context);
        });

        async Task<Reply> Find(HttpContext context)
        {
            HttpRequest request = context.Request;
            if (!Visitors.IsGame(request)) return Reply.Error(ErrorCode.NotUnderstood, 403);
            byte[] body = await ReadBody(request);
            string path = request.Path.Value ?? "";
            if (!s_First.Contains(path)) await world.Reading;
            if (path.StartsWith(Files, StringComparison.Ordinal)) return world.Archives.File(path[Files.Length..]);
            if (path.StartsWith(Chat.Address, StringComparison.Ordinal)) return await chat.Answer(context, body);
            return answers.TryGetValue($"{request.Method} {path}", out Answer? answer) ? answer(request, body) : Reply.Error(ErrorCode.Unanswered, 404);
        }
    }

    static Dictionary<string, Answer> Table(GameWorld world)
    {
        Answer signed = (request, body) => world.Act(body, request.Headers["seq"], request.Headers["hmac"]);
        Answer noted = static (_, _) => Reply.Empty, reported = (_, body) => world.Transact(() => new Reports(world.Database).Add(world.Now, body));
        Dictionary<string, Answer> answers = new()
        {
            ["GET /endpoints/production.json"] = (request, _) => Endpoints.Document(world.Settings.ServerId, Address(request)),
            ["GET /static/endpoints/production.json"] = (request, _) => Endpoints.Document(world.Settings.ServerId, Address(request)),
            ["GET /allGreekToMe"] = static (_, _) => Reply.Text(ConnectionTest.Response, ConnectionTest.StatusCode),
            ["GET /status/time"] = (request, _) => world.Logins.Time(request.Query["token"]),

            ["POST /auth/guest"] = (request, body) => world.Logins.LogInGuest(body, request.HttpContext.Connection.RemoteIpAddress),
            ["POST /central/whereAmI"] = static (_, _) => Reply.Error(ErrorCode.UnknownIdentity, 404),
            ["POST /central/imHere"] = noted,

            ["GET /export"] = (request, _) => world.Archives.Export(world, request.Query["token"], Address(request)),
            ["GET /profile"] = (request, _) => world.Logins.TellProfile(request.Query["token"], request.Query["lite"] == "1", request.Query["hash"]),

            ["POST /action"] = signed,
            ["POST /tutorial"] = signed,

            ["POST /error"] = reported,
            ["POST /timeouts"] = reported,
            ["POST /utils/pushInteresting"] = noted,
            ["GET /utils/opTranslations"] = (request, _) => world.Archives.Translate(request.Query["keys"].ToString(), request.Query["langs"].ToString()),
        };
        foreach (string provider in (string[])["gc", "googl", "fb", "apple", "vessor"])
            answers[$"POST /auth/{provider}"] = static (_, _) => Reply.Error(ErrorCode.UnknownIdentity, 403);
        return answers;
    }

    /// <summary>The server as this client reached it: from another machine that is not what the server calls itself.</summary>
    static string Address(HttpRequest request) => $"{request.Scheme}://{request.Host}";

    static async Task<byte[]> ReadBody(HttpRequest request)
    {
        if (request.ContentLength is null or 0 && !request.Headers.ContainsKey("Transfer-Encoding")) return [];
        using MemoryStream body = new((int)Math.Clamp(request.ContentLength ?? 0, 0, 1 << 20));
        await request.Body.CopyToAsync(body);
        return body.ToArray();
    }

    /// <summary>Whatever goes wrong, the client gets a code that it knows and no inner text of ours.</summary>
    static async Task<Reply> GuardAgainstFailures(HttpContext context, Func<Task<Reply>> answer)
    {
        try { return await answer(); }
        catch (RefusedException refusal) { return Reply.Refused(refusal); }
        catch (BadHttpRequestException) { return Reply.Error(ErrorCode.NotUnderstood); }
        catch (Exception exception) when (exception is not (OutOfMemoryException or OperationCanceledException))
        {
            Log.Error($"{context.Request.Method} {context.Request.Path} failed", exception);
            return Reply.Error(ServerErrorCode.HardLock, 500);
        }
    }
}
