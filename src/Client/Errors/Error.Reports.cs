/*
 * Gathers what is known about a failed call and renders it as a JSON report for the server or as
 * plain text for the player. SetFailedRequest and SetHTTPRequest each store a snapshot as a
 * JsonObject, and both dumps read these snapshots together with the exception and user data held
 * by the rest of the class. The setters therefore have to run before a dump, which leaves out
 * whatever was not set.
 */
using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>
/// Error reports, which the player may copy and the server receives. Everything about the failed call passes <see cref="Redaction"/> when the error takes it
/// over.
/// </summary>
public abstract partial class Error
{
    public JsonObject? m_NetworkRequestDebugInfo { get; private set; }
    public JsonObject? m_HTTPRequestInfo { get; private set; }

    /// <param name="seq">-1 for a call without a number.</param>
    /// <param name="canBeSentAgain">False when the reply was already taken: the error then keeps only the description.</param>
    public void SetFailedRequest(NetRequestImpl attempt, int seq, bool canBeSentAgain = true)
    {
        NetworkRequest call = attempt.NetworkRequest;
        // With false, FailedRequest isn't touched, so it stays null unless an earlier call has set
        // it.
        if (canBeSentAgain) FailedRequest = call;
        // The address alone decides whether this is a login; the flag then goes with each plain
        // text to Redaction.
        bool isLogin = Redaction.IsLogin(call.m_Uri);
        JsonObject info = new()
        {
            ["url"] = Redaction.Text(call.m_Uri.OriginalString, isLogin),
            ["status"] = attempt.Status.ToString(),
            ["status_code"] = attempt.StatusCode,
        };
        if (seq != -1) info["seq"] = seq;
        info["execution_time"] = attempt.ExecutionTime;
        AddText(info, "body", call.m_Body, isLogin);
        AddText(info, "error", attempt.ErrorMessage, isLogin);
        AddText(info, "response", attempt.ResponseText, isLogin);
        // A JsonObject keeps its structure in the report. Other data becomes text, and null or
        // empty data leaves the key out.
        if (call.UserData is JsonObject data) info["user_data"] = Redaction.Json(data);
        else AddText(info, "user_data", call.UserData?.ToString(), isLogin);
        m_NetworkRequestDebugInfo = info;
    }

    /// <summary>
    /// Replaces the earlier details; null removes them.
    /// </summary>
    public void SetHTTPRequest(HttpTransfer? transfer) => m_HTTPRequestInfo = DumpHTTPRequestDetailsToJson(transfer);

    public static JsonObject? DumpHTTPRequestDetailsToJson(HttpTransfer? transfer)
    {
        if (transfer is null) return null;
        bool isLogin = Redaction.IsLogin(transfer.Address);
        JsonObject info = new()
        {
            ["url"] = Redaction.Text(transfer.Address.OriginalString, isLogin),
            ["method"] = transfer.Method.ToString(),
            ["state"] = transfer.State.ToString(),
        };
        // Status code 0 stands for no reply: neither "status_code" nor "response" is written then.
        // With 404, the code is written, and the text too if it is readable.
        bool hasReply = transfer.StatusCode != 0;
        if (hasReply) info["status_code"] = transfer.StatusCode;
        info["execution_time_sec"] = (double)transfer.ExecutionTime;
        AddText(info, "exc_msg", transfer.Exception?.Message, isLogin);
        AddText(info, "exc_stack", transfer.Exception?.StackTrace, isLogin);
        AddText(info, "body", transfer.Body, isLogin);
        if (hasReply && IsReadable(transfer)) info["response"] = Redaction.Text(transfer.Text, isLogin);
        return info;
    }

    /// <summary>The error report for the server.</summary>
    public JsonObject DumpDetailsToJson()
    {
        JsonObject error = new()
        {
            ["info"] = new JsonObject
            {
                ["type"] = GetErrorType().ToString(),
                ["code"] = ErrorCodeToString(),
                ["local_ts"] = ServerTime.UtcNow.ToString("O", CultureInfo.InvariantCulture),
            },
        };
        // A JsonNode can have only one parent. Without the clone, a second dump of the same error
        // would throw, because the snapshot would still belong to the first report.
        if (m_NetworkRequestDebugInfo is not null) error["network_request"] = m_NetworkRequestDebugInfo.DeepClone();
        if (m_HTTPRequestInfo is not null) error["http_request"] = m_HTTPRequestInfo.DeepClone();
        // This text and the user data were already redacted by SetException and SetUserData.
        if (m_Exception is not null) error["exception"] = m_Exception;
        if (m_UserData is not null) error["user_data"] = m_UserData;
        JsonObject report = Helper.CreateErrorTemplate();
        report["error"] = error;
        return report;
    }

    /// <summary>The text that the player copies or mails.</summary>
    /// <param name="onlyErrorDump">Only the heading, without the details.</param>
    public string DumpDebugInfo(bool onlyErrorDump)
    {
        StringBuilder text = new();
        text.Append("======== ERROR ========\n");
        text.Append($"Client: {LocalGameState.GetApplicationVersion()}\n");
        text.Append($"VersionCode: {LocalGameState.GetVersionCode()}\n");
        text.Append($"Balance: {LocalGameState.GetBalanceDisplayVersion()}\n");
        text.Append($"Server: {LocalGameState.CurrentGameServerInfo?.m_Id ?? "unknown"}\n");
        text.Append($"Error type: {GetErrorType()}\n");
        text.Append($"Error code: {ErrorCodeToString()}\n");
        text.Append($"Profile Id: {RequestsManager.Player?.ProfileId}\n");
        text.Append($"Support Id: {RequestsManager.Player?.PlayerId}\n");
        // This is the device's time, whereas the JSON report takes ServerTime.UtcNow, so the two
        // may differ for the same error.
        text.Append($"Time UTC: {ServerTime.DeviceUtcNow.ToString("O", CultureInfo.InvariantCulture)}\n");
        if (onlyErrorDump) return text.ToString();

        AddSection(text, "NETWORK REQUEST", m_NetworkRequestDebugInfo);
        AddSection(text, "HTTP REQUEST", m_HTTPRequestInfo);
        if (m_Exception is not null) text.Append($"\n------- GAME EXCEPTION -------\n{m_Exception}\n\n");
        if (m_UserData is not null) text.Append($"\n------- USER DATA -------\nUser data: {m_UserData}\n\n");
        return text.ToString();
    }

    /// <summary>
    /// Without entries, the heading is left out as well. A string value is printed without quotes,
    /// a nested object as JSON.
    /// </summary>
    static void AddSection(StringBuilder text, string heading, JsonObject? entries)
    {
        if (entries is null) return;
        text.Append($"\n------- {heading} -------\n");
        foreach ((string key, JsonNode? value) in entries) text.Append($"{key}: {value}\n");
        text.Append('\n');
    }

    /// <summary>
    /// Null and empty texts add no key, so a missing "body" in a report can mean either.
    /// </summary>
    static void AddText(JsonObject info, string key, string? text, bool isLogin)
    {
        if (!string.IsNullOrEmpty(text)) info[key] = Redaction.Text(text, isLogin);
    }

    /// <summary>Archives are left out: in a report they are unreadable.</summary>
    static bool IsReadable(HttpTransfer transfer) => transfer.Content.Length < 100_000 && !transfer.Content.AsSpan().Contains((byte)0);
}
