namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int NoFriends = 10512;
    public const int FriendGone = 2951;
    /// <summary>The friend plays on another server.</summary>
    public const int FriendNotHere = 2952;
    /// <summary>The army of a friend or an opponent can only be shown by a newer version of the game.</summary>
    public const int PlayerOfNewerVersion = 2882;
}
