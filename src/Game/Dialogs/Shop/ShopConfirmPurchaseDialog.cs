/*
 * Shows what a purchase brings and costs, and buys only after a second click. Show has to run
 * first, because OnClickBuy pays for the lot kept in m_ShopData.
 */
namespace Tyrmoria.Game;

/// <summary>Asks before crystals become gold.</summary>
public sealed class ShopConfirmPurchaseDialog : BaseDialog
{
    [FromLayout] Label m_LotName = null!;
    [FromLayout] Label m_ProfitValue = null!;
    [FromLayout] Icon m_Icon = null!;
    [FromLayout] PriceButton m_GemsPrice = null!;

    ShopData m_ShopData = null!;

    public void Show(ShopData data)
    {
        m_ShopData = data;
        Show();
        m_LotName.Text = Localization.Get(data.Name ?? "");
        m_Icon.Drawing = ResourcesHelper.GetSprite(data.GetIconPath());
        m_ProfitValue.Text = UIHelper.FormatLongNumber(data.Quantity);
        m_GemsPrice.Show(Cost.Gems(data.PriceDiamonds));
    }

    /// <summary>A player with too few crystals stays here and is told where to get more.</summary>
    void OnClickBuy()
    {
        if (!m_GemsPrice.IsSeen) return;
        // Enough crystals are checked before TryBuy is called. The dialog hides only if TryBuy
        // returns true; the reward is shown from its callback.
        if (!PlayerProfile.Instance.EnoughGems(m_ShopData.PriceDiamonds)) Navigator.Current.Toast(CrystalSources.NotEnough());
        else if (Shop.TryBuy(m_ShopData, static bought => UIManager.Instance?.GetDialog<RewardDialog>()?.Show(bought, RewardSource.Purchase))) Hide();
    }
}
