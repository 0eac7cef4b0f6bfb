namespace Tyrmoria.Game;

/// <summary>One offer, and arrows to the others. It opens from its picture over the castle, or by itself.</summary>
public sealed partial class StockFirstOfferDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] Label m_KnownHeroText = null!;
    [FromLayout] Widget m_Discount = null!;
    [FromLayout] Label m_DiscountText = null!;
    [FromLayout] Countdown m_TimeLeftText = null!;
    [FromLayout] CommonOfferView m_CommonOfferView = null!;
    [FromLayout] HeroOfferView m_HeroOfferView = null!;
    [FromLayout] OfferGoods m_Items = null!;
    [FromLayout] Label m_Owned = null!;
    [FromLayout] PriceButton m_BuyButton = null!;
    [FromLayout] Widget m_LeftArrow = null!;
    [FromLayout] Widget m_RightArrow = null!;

    PromoOfferInfo m_OfferInfo = null!;

    static PromoOffersManager Offers => PromoOffersManager.Instance;

    public void Show(PromoOfferInfo info)
    {
        Show();
        UpdateView(info);
    }

    void UpdateView(PromoOfferInfo offer)
    {
        m_OfferInfo = offer;
        Offers.AddShownOffer(offer);
        m_LeftArrow.SetActive(Offers.HasTwoAndMoreAvailableOffers());
        m_RightArrow.SetActive(m_LeftArrow.ActiveSelf);
        m_CommonOfferView.Object.SetActive(false);
        m_HeroOfferView.Object.SetActive(false);
        UnitData? hero = offer.GetHero();
        bool isAboutSomebody = hero is not null || offer.HasArtPortrait();
        if (isAboutSomebody) m_HeroOfferView.Show(offer, hero);
        else m_CommonOfferView.Show(offer);

        m_Title.Text = Localization.Get(offer.Name);
        m_DescriptionText.Text = Localization.Get(offer.Description);
        m_KnownHeroText.SetActive(offer.IsHeroKnown());
        m_KnownHeroText.Text = Localization.Format("special_offer_known_hero", Localization.Get(hero?.Name ?? ""));
        int discount = offer.GetDiscountInPercents();
        m_DiscountText.Text = discount > 0 ? Localization.Format("special_offer_discount", discount) : Localization.Get("super_profit");
        m_Discount.SetActive(discount > 0 || isAboutSomebody);
        m_TimeLeftText.Show(offer.End, over: Hide);
        m_Items.Show(offer);
        m_Owned.ShowOwned(offer.Price);
        m_BuyButton.ShowPurchase(offer.Price);
    }

    void OnClickRight() => Turn(Offers.FindNextOffer(m_OfferInfo));
    void OnClickLeft() => Turn(Offers.FindPrevOffer(m_OfferInfo));

    void Turn(PromoOfferInfo? offer)
    {
        if (offer is null) Hide();
        else UpdateView(offer);
    }

    void OnClickBuyButton()
    {
        if (m_BuyButton.IsSeen) OfferBuying.Buy(m_OfferInfo, this, over: Hide);
    }

    [Listens(typeof(PromoOffersManager), nameof(PromoOffersManager.OnOffersUpdateStarted))]
    void MakeWay() => Hide();

    protected override void OnHide()
    {
        base.OnHide();
        m_TimeLeftText.Stop();
    }
}
