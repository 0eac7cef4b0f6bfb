namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The squad has just begun to gather, and has found nothing yet.</summary>
    public const int NothingToCollect = 10736;
}
