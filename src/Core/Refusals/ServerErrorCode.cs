using System.Reflection;

namespace Tyrmoria.Core;

/// <summary>Codes that any call may be refused with. The client treats them alike wherever they turn up, so no feature has to handle them.</summary>
public static class ServerErrorCode
{
    public const int NeedUpdate = 1002;
    public const int VersionDowngrade = 1003;
    public const int Maintenance = 1006;
    /// <summary>The account was opened on another device, and this one's session with it is over.</summary>
    public const int InvalidToken = 4001;
    /// <summary>Client and server reckon differently. The client starts again from the server's books.</summary>
    public const int SeqDesync = 4007;
    public const int ProfileBlocked = 4008;
    /// <summary>The server itself failed and nothing was applied; the client tries again.</summary>
    public const int HardLock = 10115;
    public const int SessionExpired = 10125;
    public const int UnknownToken = 10349;
    public const int ProbablyNewGcId = 10632;
    public const int ProfileMoved = 10801;
    public const int ServerClosed = 10802;
    public const int MissedMaintenance = 20023;
    /// <summary>The call shows no pass that the server knows, or that of somebody who was shut out.</summary>
    public const int NotInvited = 30010;

    static readonly Lazy<HashSet<int>> s_All = new(static () => [.. typeof(ServerErrorCode).GetFields(BindingFlags.Public | BindingFlags.Static)
        .Where(static field => field.IsLiteral).Select(static field => (int)field.GetRawConstantValue()!)]);

    /// <summary>Such a refusal has said what is the matter, and its status adds nothing to that.</summary>
    public static bool Contains(int code) => s_All.Value.Contains(code);
}
