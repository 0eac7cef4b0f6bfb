using Tyrmoria.Core;

namespace Tyrmoria.LocalServer;

/// <summary>Every address of the server, and who answers there.</summary>
static class Routes
{
    public static void Map(WebApplication application, GameWorld world)
    {
        application.Use(GuardAgainstFailures);

        application.MapGet("/endpoints/production.json", (HttpRequest request) => Endpoints.Document(Address(request)).ToResult());
        application.MapGet("/static/endpoints/production.json", (HttpRequest request) => Endpoints.Document(Address(request)).ToResult());
        application.MapGet("/allGreekToMe", () => Results.Text(ConnectionTest.Response, statusCode: ConnectionTest.StatusCode));
        application.MapGet("/status/time", (string? token) => world.Logins.Time(token).ToResult());

        application.MapPost("/auth/guest", Body(world.Logins.LogInGuest));
        foreach (string provider in (string[])["gc", "googl", "fb", "apple", "vessor"])
            application.MapPost($"/auth/{provider}", () => Reply.Error(ErrorCode.UnknownIdentity, 403).ToResult());
        application.MapPost("/central/whereAmI", () => Reply.Error(ErrorCode.UnknownIdentity, 404).ToResult());
        application.MapPost("/central/imHere", () => Reply.Empty.ToResult());

        application.MapGet("/export", (HttpRequest request, string? token) => world.Archives.Export(world, token, Address(request)).ToResult());
        application.MapMethods("/static/balance/{file}", ["GET", "HEAD"], (string file) => world.Archives.File(file));
        application.MapGet("/profile", (string? token, string? lite, string? hash) => world.Logins.TellProfile(token, lite == "1", hash).ToResult());

        application.MapPost("/action", Signed(world));
        application.MapPost("/tutorial", Signed(world));

        application.MapPost("/error", Body(static _ => Reply.Empty));
        application.MapPost("/timeouts", Body(static _ => Reply.Empty));
        application.MapPost("/utils/pushInteresting", Body(static _ => Reply.Empty));
        application.MapGet("/utils/opTranslations", (string? keys, string? langs) => world.Archives.Translate(keys ?? "", langs ?? "").ToResult());
        application.MapFallback("{*path}", () => Reply.Error(ErrorCode.Unanswered, 404).ToResult());
    }

    /// <summary>The server as this client reached it: from another machine that is not what the server calls itself.</summary>
    static string Address(HttpRequest request) => $"{request.Scheme}://{request.Host}";

    static Func<HttpContext, Task<IResult>> Body(Func<byte[], Reply> answer) => async context => answer(await ReadBody(context)).ToResult();

    static Func<HttpContext, Task<IResult>> Signed(GameWorld world) => async context =>
    {
        byte[] body = await ReadBody(context);
        return world.Act(body, context.Request.Headers["seq"], context.Request.Headers["hmac"]).ToResult();
    };

    static async Task<byte[]> ReadBody(HttpContext context)
    {
        using MemoryStream body = new((int)Math.Clamp(context.Request.ContentLength ?? 0, 0, 1 << 20));
        await context.Request.Body.CopyToAsync(body);
        return body.ToArray();
    }

    /// <summary>Whatever goes wrong, the client gets a code that it knows and no inner text of ours.</summary>
    static async Task GuardAgainstFailures(HttpContext context, RequestDelegate next)
    {
        try { await next(context); }
        catch (RefusedException refusal) { await Answer(context, Reply.Refused(refusal)); }
        catch (BadHttpRequestException) { await Answer(context, Reply.Error(ErrorCode.NotUnderstood)); }
        catch (OperationCanceledException) { }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            Log.Error($"{context.Request.Method} {context.Request.Path} failed", exception);
            await Answer(context, Reply.Error(ErrorCode.TryAgain, 500));
        }
    }

    static Task Answer(HttpContext context, Reply reply) => context.Response.HasStarted ? Task.CompletedTask : reply.ToResult().ExecuteAsync(context);
}
