namespace Tyrmoria.Game;

/// <summary>Ten things on offer, which change by themselves or for a price. The market of souls looks the same.</summary>
[ScreenName("Market")]
public sealed partial class MarketDialog : BaseDialog
{
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] PriceButton m_RefreshPrice = null!;
    [FromLayout] Counter m_MaterialPriceAmount = null!;
    [FromLayout] Counter m_MemoryDustAmount = null!;
    [FromLayout] Widget m_View = null!;
    [FromLayout] MarketItem[] m_Items = null!;
    [FromLayout] Button m_OtherMarket = null!;

    /// <summary>New goods cost more each time: the player can't pay for the next ones before these have been shown for so long.</summary>
    const float SeenSeconds = 1;
    IReadOnlyList<MarketLotItem?>? m_Goods;
    double m_GoodsShownAt;

    /// <summary>The market that was shown last.</summary>
    public static MarketViewMode MarketMode { get; private set; }

    static MarketManager Market => MarketManager.Instance;

    /// <param name="what">a <see cref="MarketViewMode"/>; everything else leads to the market of goods</param>
    protected internal override void Open(object? what)
    {
        MarketViewMode mode = what as MarketViewMode? ?? MarketViewMode.Default;
        if (mode == MarketViewMode.Soul && !IsSoulMarketOpen) Navigator.Current.Toast(MissionsDataStorage.Instance.OpensAfter(SoulMarketMission));
        else if (mode == MarketViewMode.Default && !PlayerProfile.Instance.Base.IsBuildingRepaired(BaseBuildingType.market))
            Navigator.Tell("need_to_repair_market");
        else Show(mode);
    }

    public void Show(MarketViewMode mode)
    {
        MarketMode = mode;
        Show();
        bool isSoul = mode == MarketViewMode.Soul;
        m_MaterialPriceAmount.SetActive(isSoul);
        m_MemoryDustAmount.SetActive(isSoul);
        if (isSoul) FirstHelp.TryForceShowGameHelperDialog(GameHelperMechanic.SoulMarket);
        m_TitleText.Text = isSoul ? Localization.Get("soulmarket_title") : Localization.Format("market_title", PlayerProfile.Instance.GetPlayerMarketLevel());
        m_OtherMarket.Text = Localization.Get(isSoul ? "bu_market_ti" : "soulmarket_title");
        m_OtherMarket.Icon = isSoul ? "i_gold" : IsSoulMarketOpen ? "i_soul" : "i_lock";
        ShowEssence();
        UpdateView();
        if (!TutorialManager.Instance.IsActive() && OreSale.Total > 0) UIManager.Instance?.GetDialog<SellOreDialog>()?.Show();
    }

    [Listens(typeof(MarketManager), nameof(MarketManager.OnAssortmentUpdated))]
    void UpdateView()
    {
        if (Market.GetAssortment(MarketMode) is not { } lots)
        {
            m_TimerText.Stop();
            Waiting.Load(m_View);
            Market.TryUpdateAssortment(MarketMode);
            return;
        }
        Waiting.End();
        if (lots != m_Goods) (m_Goods, m_GoodsShownAt) = (lots, GameTime.RealtimeSinceStartup);
        m_RefreshPrice.Object.SetActive(Market.GetRefreshPrice(MarketMode) is not null);
        m_RefreshPrice.Show(RefreshCost);
        for (int i = 0; i < m_Items.Length; i++) m_Items[i].UpdateInfo(lots.ElementAtOrDefault(i));
        m_TimerText.Show(static () => Market.GetTimeToRefresh(MarketMode), over: UpdateView);
    }

    /// <summary>Closes the details of an item when new goods arrive, because it is not for sale any more.</summary>
    [Listens(typeof(MarketManager), nameof(MarketManager.OnAssortmentUpdated))]
    static void CloseOldGoods()
    {
        if (UIManager.Instance is not { } screens || !screens.IsDialogShown<MarketPurchaseDialog>() && !screens.IsDialogShown<LootboxContentDialog>()) return;
        screens.HideDialog(typeof(MarketPurchaseDialog));
        screens.HideDialog(typeof(LootboxContentDialog));
        Navigator.Tell("market_goods_changed");
    }

    static Cost RefreshCost =>
        Market.GetRefreshPrice(MarketMode) is not { } price ? Cost.Free : price.m_IsCrystals ? Cost.Gems(price.m_Amount) : Cost.Gold(price.m_Amount);

    void OnClickRefresh()
    {
        IReadOnlyList<MarketLotItem?>? seen = Market.GetAssortment(MarketMode);
        SpendCrystalsDialog.Ask(static () => RefreshCost,
            Localization.Get(MarketMode == MarketViewMode.Soul ? "market_refresh_souls" : "market_refresh_what"), () => BuyNewGoods(seen), alsoForGold: true);
    }

    /// <param name="seen">the goods that the player wants to replace. While the question is open, new ones may arrive by themselves.</param>
    void BuyNewGoods(IReadOnlyList<MarketLotItem?>? seen)
    {
        if (Market.GetAssortment(MarketMode) != seen)
        {
            Navigator.Tell("market_goods_changed");
            return;
        }
        if (GameTime.RealtimeSinceStartup - m_GoodsShownAt < SeenSeconds || !Market.TryRenew(MarketMode)) return;
        // The price is taken when the goods come; until then it must not be spent elsewhere.
        m_TimerText.Stop();
        Waiting.Hold(m_View);
    }

    /// <summary>A gift is taken without a question.</summary>
    public void TakeGift(MarketLotItem gift)
    {
        Waiting.Hold();
        bool isTaken = Market.TryBuy(MarketMode, gift, given =>
        {
            Waiting.End();
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(given, RewardSource.MarketAd, gift.m_LootboxId);
        });
        if (!isTaken) Waiting.End("ad_watch_fail");
    }

    [Listens(typeof(MarketLotItem), nameof(MarketLotItem.OnLotPurchased))]
    void RefreshLotsView()
    {
        // A player who has bought something doesn't need the help about it any more.
        FirstHelp.Know(MarketMode == MarketViewMode.Soul ? GameHelperMechanic.SoulMarket : GameHelperMechanic.Market);
        foreach (MarketItem item in m_Items) item.RefreshView();
    }

    /// <summary>Shows how much essence and memory dust the player has: souls cost one or the other.</summary>
    [Listens(typeof(Inventory), nameof(Inventory.OnInventoryChanged))]
    void ShowEssence()
    {
        m_MemoryDustAmount.Text = UIHelper.FormatLongNumber(HeroTraining.Dust);
        if (MaterialsDataStorage.Instance.HeroEssence is not { } essence) return;
        m_MaterialPriceAmount.Icon = ResourcesHelper.GetSprite(essence.GetIconPath());
        m_MaterialPriceAmount.Text = UIHelper.FormatLongNumber(PlayerProfile.Instance.Inventory.GetMaterialsAmount(essence.Id));
    }

    static string? SoulMarketMission => GameData.Instance.SoulMarket.RequiredMission;
    public static bool IsSoulMarketOpen => PlayerProfile.Instance.IsMissionCompleted(SoulMarketMission, MissionDifficulty.Normal);

    /// <summary>Each market has a button that leads to the other one.</summary>
    void OnClickOtherMarket() => Open(MarketMode == MarketViewMode.Soul ? MarketViewMode.Default : MarketViewMode.Soul);

    void OnClickInfo() =>
        UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(MarketMode == MarketViewMode.Soul ? GameHelperMechanic.SoulMarket : GameHelperMechanic.Market);
}
