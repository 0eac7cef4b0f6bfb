namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>What the player saw there is sold, or other goods have come.</summary>
    public const int GoodsChanged = 30030;
}
