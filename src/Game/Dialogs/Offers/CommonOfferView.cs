using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The picture of an offer, large. One without a picture of its own shows its icon.</summary>
public sealed class CommonOfferView : Behaviour
{
    [FromLayout] Icon m_Art = null!;

    public void Show(PromoOfferInfo offer)
    {
        Object.SetActive(true);
        m_Art.Drawing = ResourcesHelper.GetSprite(offer.ArtTemplate) ?? ResourcesHelper.GetSprite(offer.Icon) ?? "i_gift";
    }
}
