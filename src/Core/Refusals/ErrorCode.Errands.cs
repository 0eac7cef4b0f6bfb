namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The chest opens later. The refusal says when.</summary>
    public const int ChestWaits = 20080;
}
