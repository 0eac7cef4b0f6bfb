namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>Its day is over, perhaps since the player has opened the screen.</summary>
    public const int DungeonClosed = 11207;
    public const int DungeonLevelClosed = 11210;
    public const int NoDungeonAttempt = 11213;
    /// <summary>Other reasons, for which the client has the same words. Our server gives none of them.</summary>
    public static readonly int[] NoDungeon = [11211, 11216];
}
