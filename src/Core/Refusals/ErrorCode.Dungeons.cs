namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The dungeon's day is over, perhaps since the player has opened the screen.</summary>
    public const int DungeonClosed = 11207;
    public const int DungeonLevelClosed = 11210;
    public const int NoDungeonAttempt = 11213;
    /// <summary>Other codes for a dungeon that stays closed, for which the client shows the same text. Our server sends none of them.</summary>
    public static readonly int[] NoDungeon = [11211, 11216];
}
