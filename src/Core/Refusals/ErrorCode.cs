namespace Tyrmoria.Core;

/// <summary>
/// The reasons for which the server refuses a request, and to which the client reacts in its own way. Both sides use these names. Each feature has its own
/// file here. This file has the codes that an unchanged client should never get, so it only shows the error panel for them.
/// </summary>
public static partial class ErrorCode
{
    /// <summary>The request makes no sense to this server, whichever player has sent it.</summary>
    public const int NotUnderstood = 30001;
    /// <summary>No feature handles the action.</summary>
    public const int Unanswered = 30002;
    /// <summary>The action has thrown an exception, and would do so again.</summary>
    public const int Mistake = 30003;
}
