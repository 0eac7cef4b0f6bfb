namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>So soon there is nothing on the road.</summary>
    public const int NothingToCollect = 10736;
}
