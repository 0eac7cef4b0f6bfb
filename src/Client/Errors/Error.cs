using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>Every failure that the client shows, reports or retries.</summary>
public abstract partial class Error
{
    public enum ErrorType
    {
        Game = 0,
        Server = 1,
    }

    protected Error(int serverCode, int httpStatus, JsonObject? response)
    {
        m_ServerErrorCode = serverCode;
        m_RequestStatusCode = httpStatus;
        m_RequestResponse = response;
    }

    /// <summary>0 for the client's own errors.</summary>
    public int m_ServerErrorCode { get; }
    public int m_RequestStatusCode { get; }
    public JsonObject? m_RequestResponse { get; }
    /// <summary>The call that is sent again when the player asks for it.</summary>
    public NetworkRequest? FailedRequest { get; private set; }
    public string? m_Exception { get; private set; }
    public string? m_UserData { get; private set; }
    public string? m_ErrorCodeExplanation { get; private set; }

    public abstract ErrorType GetErrorType();
    /// <summary>The code as the player and the reports see it.</summary>
    public abstract string ErrorTypeCodeToString();
    /// <summary>False for errors that are expected, or that developers can't do anything about.</summary>
    public abstract bool NeedLogToServer();
    public abstract string GetLogsRoute();

    public string ErrorCodeToString() =>
        string.IsNullOrEmpty(m_ErrorCodeExplanation) ? ErrorTypeCodeToString() : $"{ErrorTypeCodeToString()}#{m_ErrorCodeExplanation}";

    /// <summary>Says more exactly which part failed, such as "FILE_2".</summary>
    public void SetErrorCodeExplanation(string? text) => m_ErrorCodeExplanation = text;
    public void SetException(Exception exception) => m_Exception = Redaction.Text(exception.ToString());
    public void SetUserData(object? data) =>
        m_UserData = data is null ? null : Redaction.Text(data is JsonNode json ? Helper.WriteJson(json) : data.ToString() ?? "");

    /// <summary>The connection or the server failed for a moment: the same call may well succeed soon.</summary>
    public bool MayPass =>
        this is GameError || m_RequestStatusCode is 502 or 522 || (m_RequestStatusCode == 500 && m_ServerErrorCode == ServerErrorCode.HardLock);

    public bool DisableBugReportButton() => m_ServerErrorCode
        is ServerErrorCode.NeedUpdate or ServerErrorCode.VersionDowngrade or ServerErrorCode.Maintenance or ServerErrorCode.InvalidToken
        or ServerErrorCode.SessionExpired or ServerErrorCode.ProfileMoved or ServerErrorCode.ServerClosed or ServerErrorCode.MissedMaintenance
        or ServerErrorCode.NotInvited;

    public override string ToString() => ErrorCodeToString();
}
