namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The letter is empty, or doesn't exist any more. The client deletes it.</summary>
    public const int NothingInLetter = 2501;
}
