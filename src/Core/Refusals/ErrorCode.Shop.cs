namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int NobodyKnowsCode = 11403;
    public const int NoSuchCode = 11404;
    public const int CodeComesLater = 11405;
    /// <summary>All codes from <see cref="CodeComesLater"/> to this one mean that the gift code can't be used now.</summary>
    public const int LastCodeNotNow = 11408;
    public const int CodeIsUsed = 11409;
}
