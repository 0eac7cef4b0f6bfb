namespace Tyrmoria.Client;

/// <summary>A failure on the client's side, or of the connection to the server.</summary>
public sealed class GameError(GameErrorCode code) : Error(0, 0, null)
{
    public GameErrorCode m_GameCode { get; } = code;

    public override ErrorType GetErrorType() => ErrorType.Game;
    public override string ErrorTypeCodeToString() => m_GameCode.ToString();
    public override bool NeedLogToServer() => m_GameCode != GameErrorCode.NOT_ENOUGH_DISK_SPACE;
    public override string GetLogsRoute() =>
        IsSilence ? "/timeouts" : "/error";

    public bool NeedHideBugReportButton() => m_GameCode == GameErrorCode.NOT_ENOUGH_DISK_SPACE;

    /// <summary>The server hasn't replied at all.</summary>
    public bool IsSilence => m_GameCode is GameErrorCode.REQUEST_ERROR or GameErrorCode.REQUEST_TIMED_OUT;

    /// <summary>Sending the same call again may well help.</summary>
    public bool CanUseReconnectByDefault() =>
        IsSilence || m_GameCode == GameErrorCode.REQUEST_RESPONSE_EXCEPTION;
}
