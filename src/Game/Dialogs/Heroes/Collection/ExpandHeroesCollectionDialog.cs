namespace Tyrmoria.Game;

/// <summary>Sells room for more heroes.</summary>
[ScreenName("ExpandHeroesCollection")]
public sealed class ExpandHeroesCollectionDialog : BaseDialog
{
    [FromLayout] Label m_HintText = null!;
    [FromLayout] PriceButton m_GoldPrice = null!;
    [FromLayout] PriceButton m_CrystalsPrice = null!;

    protected override void OnShow()
    {
        base.OnShow();
        m_HintText.Text = Localization.Format("heroes_expand_text", GameData.Instance.Global.CollectionSlotsExpandStepSize);
        m_GoldPrice.Show(Cost.Gold(HeroPlaces.PriceInGold));
        m_CrystalsPrice.Show(Cost.Gems(HeroPlaces.PriceInCrystals));
    }

    void OnClickBuyForGold() => Buy(Cost.Gold(HeroPlaces.PriceInGold), withGold: true);
    void OnClickBuyForCrystals() => Buy(Cost.Gems(HeroPlaces.PriceInCrystals), withGold: false);

    /// <summary>Asks for confirmation even if the price is in gold: most players come here long before they need room.</summary>
    void Buy(Cost price, bool withGold) => SpendCrystalsDialog.Ask(price, Localization.Get("heroes_expand_title"), () =>
    {
        if (HeroPlaces.TryBuy(withGold)) Hide();
    }, alsoForGold: true);
}
