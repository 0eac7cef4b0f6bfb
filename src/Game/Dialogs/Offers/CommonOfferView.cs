namespace Tyrmoria.Game;

/// <summary>The picture of an offer, large: the hero whom it brings, if there is room for one, or else its picture or its icon.</summary>
public sealed class CommonOfferView : Behaviour
{
    [FromLayout] Icon m_Art = null!;
    [FromLayout] HeroDialogAnimation? m_Hero;

    public void Show(PromoOfferInfo offer)
    {
        Object.SetActive(true);
        UnitData? hero = m_Hero is null ? null : offer.GetHero();
        m_Hero?.Hide();
        m_Hero?.Show(hero);
        m_Art.Drawing = hero is not null ? null : ResourcesHelper.GetSprite(offer.ArtTemplate) ?? ResourcesHelper.GetSprite(offer.Icon) ?? "i_gift";
    }
}
