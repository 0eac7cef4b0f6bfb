using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>What the server hears of the client's failures.</summary>
public sealed partial class RequestsManager
{
    /// <summary>As large as the settings ask for at the moment; none when they ask for none.</summary>
    RequestsLogger? Logger
    {
        get
        {
            int size = RequestsGlobalSettings.LogSize;
            if ((field?.Size() ?? 0) != size) field = size > 0 ? new RequestsLogger(size) : null;
            return field;
        }
    }

    public JsonArray? GetRequestsLog() => Logger?.ToJsonArray();

    /// <summary>Sent once, without asking what became of it.</summary>
    public void LogError(Error? error)
    {
        if (error is null || !error.NeedLogToServer() || LocalGameState.GetGameServerLogsApiPath().Length == 0) return;
        JsonObject report = error.DumpDetailsToJson();
        string route = error.GetLogsRoute();
        if (route == ApiRoute.Error && GetRequestsLog() is { } log) report["log"] = log;
        SendWithoutOrder(ServerAPI.Log(route, Helper.WriteJson(report)));
    }
}
