/*
 * Names reply codes of the server as constants, so that code such as ServerError can compare them
 * with m_ServerErrorCode.
 */
namespace Tyrmoria.Client;

/// <summary>Codes of the server that the client treats specially wherever they turn up.</summary>
public static class ServerErrorCode
{
    public const int NeedUpdate = 1002;
    public const int VersionDowngrade = 1003;
    public const int Maintenance = 1006;
    public const int InvalidToken = 4001;
    public const int SeqDesync = 4007;
    /// <summary>
    /// ServerError writes this code as PROFILE_BLOCKED instead of its digits and keeps it out of
    /// the server log.
    /// </summary>
    public const int ProfileBlocked = 4008;
    public const int HardLock = 10115;
    public const int SessionExpired = 10125;
    public const int UnknownToken = 10349;
    public const int ProbablyNewGcId = 10632;
    public const int ProfileMoved = 10801;
    public const int ServerClosed = 10802;
    public const int MissedMaintenance = 20023;
}
