namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The offer has expired, or was bought already.</summary>
    public const int OfferIsGone = 11294;
    /// <summary>Other codes to which the client reacts in the same way. Our server sends none of them.</summary>
    public static readonly int[] NoOffer = [11295, 11296, 11298];
}
