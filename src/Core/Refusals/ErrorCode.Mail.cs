namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>Nothing lies in the letter, or the letter itself is gone. The client throws it away.</summary>
    public const int NothingInLetter = 2501;
}
