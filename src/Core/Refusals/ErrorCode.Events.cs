namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The event isn't running now. Its screen says so.</summary>
    public const int EventNotOn = 10170;
    /// <summary>The Portal has no such event.</summary>
    public const int EventUnknown = 10171;
}
