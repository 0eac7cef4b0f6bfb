namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>Midnight was quicker than the player's press.</summary>
    public const int QuestHasEnded = 2571;
}
