namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The invitation was used by somebody else, is too old, or never existed.</summary>
    public const int InvitationOver = 30020;
    /// <summary>Friends couldn't connect to this address.</summary>
    public const int WrongAddress = 30021;
    public const int TooManyFriends = 30022;
    /// <summary>Another program uses the port. The refusal contains its number.</summary>
    public const int DoorBlocked = 30023;
}
