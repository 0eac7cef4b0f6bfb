using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>Reports the client's failures to the server.</summary>
public sealed partial class RequestsManager
{
    static RequestsLogger? m_RequestsLogger;

    /// <summary>Sets how many of the last signed calls an error report contains. A new size begins an empty log.</summary>
    public static void InitLogger(int size)
    {
        if ((m_RequestsLogger?.Size() ?? 0) != size) m_RequestsLogger = size > 0 ? new RequestsLogger(size) : null;
    }

    public JsonArray? GetRequestsLog() => m_RequestsLogger?.ToJsonArray();

    /// <summary>
    /// Sent once, without waiting for a result. The cause of the error may also break its report, but that must not stop the code that tells the player.
    /// </summary>
    public void LogError(Error? error)
    {
        if (error is null) return;
        try
        {
            if (error.NeedLogToServer()) SendReport(error.GetLogsRoute(), error.DumpDetailsToJson());
        }
        catch (Exception reason) { Log.Error("The report of an error", reason); }
    }

    internal void SendReport(string route, JsonObject report)
    {
        if (LocalGameState.GetGameServerLogsApiPath().Length == 0) return;
        if (route == ApiRoute.Error && GetRequestsLog() is { } log) report["log"] = log;
        SendWithoutOrder(ServerAPI.Log(route, Helper.WriteJson(report)));
    }
}
