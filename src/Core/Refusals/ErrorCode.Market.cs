namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The item that the player saw is sold, or the market has other items by now.</summary>
    public const int GoodsChanged = 30030;
}
