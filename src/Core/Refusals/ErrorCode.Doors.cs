namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>It was used by somebody else, is too old, or never was one.</summary>
    public const int InvitationOver = 30020;
    /// <summary>Nobody could be led there.</summary>
    public const int WrongAddress = 30021;
    public const int TooManyFriends = 30022;
    /// <summary>Another program has the port. The refusal says which.</summary>
    public const int DoorBlocked = 30023;
}
