namespace Tyrmoria.Core;

/// <summary>
/// What the server refuses, and the client has an answer to. Both sides use these names. Each feature has a file of its own here; this one holds
/// what no honest client ever hears, so it has no other answer than the error panel.
/// </summary>
public static partial class ErrorCode
{
    /// <summary>The request makes no sense to this server, whoever's player it is.</summary>
    public const int NotUnderstood = 30001;
    /// <summary>No feature answers the action.</summary>
    public const int Unanswered = 30002;
    /// <summary>The server stumbled over the action and would do so again.</summary>
    public const int Mistake = 30003;
}
