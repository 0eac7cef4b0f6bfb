/*
 * Carries a refusal of the server as an Error whose code decides how it is written and whether it
 * is logged.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>A refusal of the server, with its code.</summary>
public sealed class ServerError(int code, int httpStatus = 0, JsonObject? response = null) : Error(code, httpStatus, response)
{
    public override ErrorType GetErrorType() => ErrorType.Server;

    public override string ErrorTypeCodeToString() =>
        m_ServerErrorCode == ServerErrorCode.ProfileBlocked ? "PROFILE_BLOCKED" : m_ServerErrorCode.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// A blocked profile is never logged; other codes are, unless DisableBugReportButton returns
    /// true.
    /// </summary>
    public override bool NeedLogToServer() => m_ServerErrorCode != ServerErrorCode.ProfileBlocked && !DisableBugReportButton();
    public override string GetLogsRoute() => "/error";
}
