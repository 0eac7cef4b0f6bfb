namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>Its time is over, or it was bought already.</summary>
    public const int OfferIsGone = 11294;
    /// <summary>Other reasons, for which the client has the same answer. Our server gives none of them.</summary>
    public static readonly int[] NoOffer = [11295, 11296, 11298];
}
