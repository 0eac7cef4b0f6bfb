using System.Collections;

namespace Tyrmoria.Game;

/// <summary>The offers over the castle: one picture, which turns to the next one every few seconds.</summary>
sealed class SpecialOfferObject : Behaviour
{
    const float SecondsEach = 5;

    [FromLayout] StockSpecialOfferIcon m_SpecialOffer = null!;

    Routine? m_Cycle;

    static PromoOffersManager Offers => PromoOffersManager.Instance;

    public void SetSpecialOffer()
    {
        m_Cycle?.Stop();
        PromoOfferInfo? offer = Offers.GetPrioritizedOffer();
        Object.SetActive(offer is not null);
        if (offer is null) return;
        if (Offers.HasTwoAndMoreAvailableOffers()) m_Cycle = StartRoutine(Cycle(offer));
        else m_SpecialOffer.SetSpecialOffer(offer, withFlip: false);
    }

    IEnumerator Cycle(PromoOfferInfo? offer)
    {
        for (; offer is not null; offer = Offers.FindNextOffer(offer))
        {
            m_SpecialOffer.SetSpecialOffer(offer, withFlip: true);
            yield return Wait.RealSeconds(SecondsEach);
        }
        SetSpecialOffer();
    }
}
