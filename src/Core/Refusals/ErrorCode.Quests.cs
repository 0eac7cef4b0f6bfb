namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The quest ended at midnight, just before the player's request.</summary>
    public const int QuestHasEnded = 2571;
}
