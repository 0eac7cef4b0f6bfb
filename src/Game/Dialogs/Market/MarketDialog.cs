using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Ten things on offer, which change by themselves or for a price. The market of souls looks the same.</summary>
[ScreenName("Market")]
public sealed class MarketDialog : BaseDialog
{
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] PriceButton m_RefreshPrice = null!;
    [FromLayout] Counter m_MaterialPriceAmount = null!;
    [FromLayout] Widget m_View = null!;
    [FromLayout] MarketItem[] m_Items = null!;

    /// <summary>The market that was shown last.</summary>
    public static MarketViewMode MarketMode { get; private set; }

    static MarketManager Market => MarketManager.Instance;

    /// <param name="what">a <see cref="MarketViewMode"/>; everything else leads to the market of goods</param>
    protected internal override void Open(object? what) => Show(what is MarketViewMode mode ? mode : MarketViewMode.Default);

    public void Show(MarketViewMode mode)
    {
        MarketMode = mode;
        Show();
        bool isSoul = mode == MarketViewMode.Soul;
        m_MaterialPriceAmount.SetActive(isSoul);
        if (isSoul) FirstHelp.TryForceShowGameHelperDialog(GameHelperMechanic.SoulMarket);
        m_TitleText.Text = isSoul ? Localization.Get("soulmarket_title") : Localization.Format("market_title", PlayerProfile.Instance.GetPlayerMarketLevel());
        ShowEssence();
        UpdateView();
        if (!TutorialManager.Instance.IsActive() && OreSale.Total > 0) UIManager.Instance?.GetDialog<SellOreDialog>()?.Show();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        MarketManager.OnAssortmentUpdated += UpdateView;
        MarketLotItem.OnLotPurchased += RefreshLotsView;
        Inventory.OnInventoryChanged += ShowEssence;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        MarketManager.OnAssortmentUpdated -= UpdateView;
        MarketLotItem.OnLotPurchased -= RefreshLotsView;
        Inventory.OnInventoryChanged -= ShowEssence;
    }

    void UpdateView()
    {
        if (Market.GetAssortment(MarketMode) is not { } lots)
        {
            Wait();
            Market.TryUpdateAssortment(MarketMode);
            return;
        }
        HideLoadingIndicator();
        m_View.SetActive(true);
        MarketRefreshPrice? price = Market.GetRefreshPrice(MarketMode);
        m_RefreshPrice.Object.SetActive(price is not null);
        if (price is not null) m_RefreshPrice.Show(price.m_IsCrystals ? Cost.Gems(price.m_Amount) : Cost.Gold(price.m_Amount));
        for (int i = 0; i < m_Items.Length; i++) m_Items[i].UpdateInfo(lots.ElementAtOrDefault(i));
        m_TimerText.Show(static () => Market.GetTimeToRefresh(MarketMode), over: UpdateView);
    }

    void Wait()
    {
        m_TimerText.Stop();
        m_View.SetActive(false);
        ShowLoadingIndicator();
    }

    void OnClickRefresh()
    {
        if (Market.TryRenew(MarketMode)) Wait();
    }

    void RefreshLotsView()
    {
        foreach (MarketItem item in m_Items) item.RefreshView();
    }

    void ShowEssence()
    {
        if (MaterialsDataStorage.Instance.HeroEssence is not { } essence) return;
        m_MaterialPriceAmount.Icon = ResourcesHelper.GetSprite(essence.GetIconPath());
        m_MaterialPriceAmount.Text = UIHelper.FormatLongNumber(PlayerProfile.Instance.Inventory.GetMaterialsAmount(essence.Id));
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(MarketMode == MarketViewMode.Soul ? GameHelperMechanic.SoulMarket : GameHelperMechanic.Market);
}
