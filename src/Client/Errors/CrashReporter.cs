using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>
/// Reports failures that the player doesn't see to the game server. Each failure is reported once per run. Reports from before the login wait for it, and a
/// crash that has ended the program is reported at the next start.
/// </summary>
public static class CrashReporter
{
    /// <summary>If everything fails at the start, the first failures say enough.</summary>
    const int MostWaiting = 20;

    static readonly List<JsonObject> s_Waiting = [];
    static string? s_Server, s_SupportId;

    static string LastCrash => DataFolder.File("last_crash.json");

    public static void Begin()
    {
        Log.Failed += Hear;
        AppDomain.CurrentDomain.UnhandledException += Keep;
    }

    public static void End()
    {
        Log.Failed -= Hear;
        AppDomain.CurrentDomain.UnhandledException -= Keep;
        Leave();
        s_Waiting.Clear();
    }

    static void Hear(string what, Exception exception) => FrameLoop.Post(() => Tell(Describe(what, exception)));

    /// <summary>From now on, reports name the player and can be sent.</summary>
    public static void Identify(string? server, string? supportId)
    {
        (s_Server, s_SupportId) = (server, supportId);
        if (TakeLastCrash() is { } crash) RequestsManager.Instance.SendReport(ApiRoute.Error, crash);
        foreach (JsonObject report in s_Waiting) Send(report);
        s_Waiting.Clear();
    }

    /// <summary>The player goes to another server, where the same support id may belong to somebody else.</summary>
    public static void Leave() => (s_Server, s_SupportId) = (null, null);

    static JsonObject Describe(string what, Exception exception)
    {
        GameError error = new(GameErrorCode.DEBUG_EXCEPTION);
        error.SetException(exception);
        error.SetUserData(what);
        JsonObject report = error.DumpDetailsToJson();
        report["server"] = s_Server;
        return report;
    }

    static void Tell(JsonObject report)
    {
        if (s_SupportId is not null) Send(report);
        else if (s_Waiting.Count < MostWaiting) s_Waiting.Add(report);
    }

    static void Send(JsonObject report)
    {
        // The report may stem from before the login; now the player is known.
        (report["server"], report["support_id"]) = (s_Server, s_SupportId);
        RequestsManager.Instance.SendReport(ApiRoute.Error, report);
    }

    /// <summary>The program is ending: there is no time to send the report, only to write it to a file.</summary>
    public static void Keep(object? sender, UnhandledExceptionEventArgs end)
    {
        try { SafeFile.Write(LastCrash, Helper.WriteJson(Describe("The program has ended", (Exception)end.ExceptionObject)), isPrivate: true); }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException) { }
    }

    /// <summary>A crash is reported only to the server on which it happened, and waits until the player is there again.</summary>
    static JsonObject? TakeLastCrash()
    {
        try
        {
            if (!File.Exists(LastCrash)) return null;
            JsonObject? crash = JsonNode.Parse(File.ReadAllText(LastCrash)) as JsonObject;
            if (crash?["server"] is { } server && server.ToString() != s_Server) return null;
            File.Delete(LastCrash);
            return crash;
        }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException or System.Text.Json.JsonException) { return null; }
    }
}
