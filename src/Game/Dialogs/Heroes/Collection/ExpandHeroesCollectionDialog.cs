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

    void OnClickBuyForGold() => Buy(withGold: true);
    void OnClickBuyForCrystals() => Buy(withGold: false);

    void Buy(bool withGold)
    {
        if (HeroPlaces.TryBuy(withGold)) Hide();
    }
}
