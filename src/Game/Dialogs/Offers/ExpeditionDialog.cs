namespace Tyrmoria.Game;

/// <summary>The Errand Board: every few hours one step towards a chest.</summary>
[ScreenName("Expedition")]
public sealed class ExpeditionDialog : BaseDialog
{
    /// <summary>The number of errands that are visible at once: the picture beside them needs its room.</summary>
    const int MostSeen = 2;

    [FromLayout] RecyclingList m_Scroller = null!;

    protected override void OnShow()
    {
        base.OnShow();
        AdOffersManager.Instance.Refresh();
        m_Scroller.Show<ExpeditionScrollCell, AdOfferInfo>(AdOffersManager.Instance.Offers, static (cell, offer) => cell.SetInfo(offer));
        m_Scroller.Width = m_Scroller.StartOf(Math.Min(AdOffersManager.Instance.Offers.Count, MostSeen)) - m_Scroller.Gap;
    }
}
