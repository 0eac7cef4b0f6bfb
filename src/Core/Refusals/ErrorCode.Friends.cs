namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int NoFriends = 10512;
    public const int FriendGone = 2951;
    /// <summary>He plays on another server.</summary>
    public const int FriendNotHere = 2952;
    /// <summary>A friend, or an opponent, whose army only a newer game can show.</summary>
    public const int PlayerOfNewerVersion = 2882;
}
