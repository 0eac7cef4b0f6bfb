using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The picture of an offer and the time that is left. It opens the offer.</summary>
sealed class StockSpecialOfferIcon : Behaviour
{
    const float Pause = 0.15f, TurnSeconds = 0.2f;

    public static event Action? OnOfferExpired;

    [FromLayout] Widget m_Picture = null!;
    [FromLayout] Icon m_OfferIcon = null!;
    [FromLayout] Head m_Hero = null!;
    [FromLayout] Widget m_FrontFX = null!;
    [FromLayout] Countdown m_TimeLeftText = null!;

    PromoOfferInfo? m_ActiveOffer;
    Tween? m_Turn;

    /// <param name="withFlip">whether the old picture flips over to the new one</param>
    public void SetSpecialOffer(PromoOfferInfo offer, bool withFlip)
    {
        if (offer == m_ActiveOffer) return;
        m_Turn?.Kill();
        m_FrontFX.SetActive(true);
        m_Picture.Scale = Vector2.One;
        if (withFlip && m_ActiveOffer is not null)
            m_Turn = new Sequence().AppendInterval(Pause).Append(m_Picture.ScaleTo(new Vector2(0, 1), TurnSeconds)).AppendCallback(() => ShowPicture(offer))
                .Append(m_Picture.ScaleTo(Vector2.One, TurnSeconds)).InRealTime().OwnedBy(Object);
        else ShowPicture(offer);
    }

    /// <summary>
    /// If the offer contains a hero, the picture is his face. The remaining time and the offer that a press opens change together with the picture.
    /// </summary>
    void ShowPicture(PromoOfferInfo offer)
    {
        m_ActiveOffer = offer;
        m_TimeLeftText.Show(offer.End, over: OnOfferExpired.RaiseSafely);
        m_Hero.Figure = offer.GetHero()?.TemplateName;
        m_OfferIcon.Drawing = m_Hero.Figure is null ? ResourcesHelper.GetSprite(offer.Icon) ?? "i_gift" : null;
    }

    void OnClickOfferButton()
    {
        if (m_ActiveOffer is { } offer) UIManager.Instance?.GetDialog<StockFirstOfferDialog>()?.Show(offer);
    }
}
