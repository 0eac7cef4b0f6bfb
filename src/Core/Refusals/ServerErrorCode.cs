using System.Reflection;

namespace Tyrmoria.Core;

/// <summary>Codes with which any request may be refused. The client handles them in one place, so no feature has to.</summary>
public static class ServerErrorCode
{
    public const int NeedUpdate = 1002;
    public const int VersionDowngrade = 1003;
    public const int Maintenance = 1006;
    /// <summary>The account was opened on another device, and this one's session with it is over.</summary>
    public const int InvalidToken = 4001;
    /// <summary>Client and server have got different results. The client starts again with the state that the server has saved.</summary>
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
    /// <summary>The request has no pass that the server knows, or it has the pass of a friend who was shut out.</summary>
    public const int NotInvited = 30010;

    static readonly Lazy<HashSet<int>> s_All = new(static () => [.. typeof(ServerErrorCode).GetFields(BindingFlags.Public | BindingFlags.Static)
        .Where(static field => field.IsLiteral).Select(static field => (int)field.GetRawConstantValue()!)]);

    /// <summary>True for a code that says what is wrong by itself, whatever the HTTP status of the refusal is.</summary>
    public static bool Contains(int code) => s_All.Value.Contains(code);
}
