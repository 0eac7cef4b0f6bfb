namespace Tyrmoria.Game;

/// <summary>All offers in the shop: one of them in large, and a row of tabs above it to choose another one.</summary>
public sealed partial class SpecialOffersView : BankView
{
    [FromLayout] Widget m_View = null!;
    [FromLayout] EmptyNote m_NoActiveOffersText = null!;
    [FromLayout] ScrollView m_OfferTabsScroll = null!;
    [FromLayout] Widget m_OfferTabsBack = null!;
    [FromLayout] LayoutTemplate m_OfferTabTemplate = null!;
    [FromLayout] Label m_OfferName = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] Countdown m_TimeLeftText = null!;
    [FromLayout] Plaque m_Banner = null!;
    [FromLayout] CommonOfferView m_ArtParent = null!;
    [FromLayout] OfferGoods m_Items = null!;
    [FromLayout] Label m_Owned = null!;
    [FromLayout] PriceButton m_BuyButton = null!;

    readonly List<OfferTabItem> m_OfferTabs = [];
    PromoOfferInfo? m_OfferInfo;

    static PromoOffersManager Offers => PromoOffersManager.Instance;

    public override string Greeting => "shop_greeting_offers";

    public override void UpdateView()
    {
        HideView();
        Offers.RefreshOffers(force: false);
    }

    /// <summary>Loads offers only if there were none. Otherwise the one that the player reads would disappear.</summary>
    public override void Renew()
    {
        if (m_NoActiveOffersText.ActiveSelf) UpdateView();
    }

    [Listens(typeof(PromoOffersManager), nameof(PromoOffersManager.OnOffersUpdateStarted))]
    void HideView()
    {
        Dialog.ShowLoadingIndicator();
        m_View.SetActive(false);
        m_NoActiveOffersText.SetActive(false);
        m_TimeLeftText.Stop();
    }

    [Listens(typeof(PromoOffersManager), nameof(PromoOffersManager.OnOffersUpdateFinished))]
    void RefreshActionsScroll()
    {
        Dialog.HideLoadingIndicator();
        PromoOfferInfo[] offers = [.. Offers.Available];
        while (m_OfferTabs.Count < offers.Length) m_OfferTabs.Add(m_OfferTabTemplate.Create<OfferTabItem>(m_OfferTabsBack));
        m_OfferTabs.Show(offers, (tab, offer) => tab.InitItem(offer, ShowOffer));
        // The first offer is shown, so its tab has to be visible.
        m_OfferTabsScroll.ScrollPosition = 0;
        m_OfferInfo = null;
        m_View.SetActive(offers.Length > 0);
        m_NoActiveOffersText.SetActive(offers.Length == 0);
        if (offers.Length > 0) ShowOffer(offers[0]);
    }

    void ShowOffer(PromoOfferInfo offer)
    {
        if (offer == m_OfferInfo) return;
        m_OfferInfo = offer;
        foreach (OfferTabItem tab in m_OfferTabs) tab.SetSelected(tab.OfferInfo == offer);
        m_OfferName.Text = Localization.Get(offer.Name);
        // If the player has the hero already, the text says that the offer is for another one of the same kind.
        m_DescriptionText.Text = offer.IsHeroKnown()
            ? Localization.Format("special_offer_known_hero", Localization.Get(offer.GetHero()!.Name ?? "")) : Localization.Get(offer.Description);
        int discount = offer.GetDiscountInPercents();
        m_Banner.SetActive(discount > 0);
        m_Banner.Text = Localization.Format("special_offer_discount", discount);
        m_ArtParent.Show(offer);
        m_Items.Show(offer);
        m_Owned.ShowOwned(offer.Price);
        m_BuyButton.ShowPurchase(offer.Price);
        m_TimeLeftText.Show(offer.End, over: UpdateView);
    }

    void OnClickBuyButton() => OfferBuying.Buy(m_OfferInfo!, Dialog);

    /// <summary>Hides the tab of an offer whose time ends while another one is shown.</summary>
    protected override void Update()
    {
        foreach (OfferTabItem tab in m_OfferTabs)
            if (tab.Object.ActiveSelf && !tab.OfferInfo.IsAvailable()) tab.Object.SetActive(false);
    }

    protected override void OnDisabled()
    {
        // A disabled view doesn't get the reply, so the loading indicator has to end here.
        Dialog.HideLoadingIndicator();
    }
}

/// <summary>The name of an offer, to choose it.</summary>
public sealed class OfferTabItem : BehaviourOn<Chip>
{
    Action<PromoOfferInfo>? m_Chosen;

    public PromoOfferInfo OfferInfo { get; private set; } = null!;

    public void InitItem(PromoOfferInfo info, Action<PromoOfferInfo> chosen)
    {
        (OfferInfo, m_Chosen) = (info, chosen);
        Home.Text = Localization.Get(info.Name);
    }

    public void SetSelected(bool selected) => Home.Selected = selected;

    void OnClick() => m_Chosen?.Invoke(OfferInfo);
}
