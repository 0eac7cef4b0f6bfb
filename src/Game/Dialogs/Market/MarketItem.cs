namespace Tyrmoria.Game;

/// <summary>One thing on offer at the market.</summary>
public sealed class MarketItem : BehaviourOn<Card>
{
    [FromLayout] Label m_NameText = null!;
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Icon m_LootboxIcon = null!;
    [FromLayout] Icon m_GreenMark = null!;
    [FromLayout] Badge m_NewHeroIcon = null!;
    [FromLayout] Plaque m_Banner = null!;
    [FromLayout] PriceButton m_Button = null!;

    public MarketLotItem? LotItem { get; private set; }

    /// <param name="lot">null, or a lot that the balance doesn't know, leaves the place empty</param>
    public void UpdateInfo(MarketLotItem? lot)
    {
        LotItem = lot?.Title is null ? null : lot;
        Home.Alpha = LotItem is null ? 0 : 1;
        m_Button.Interactable = LotItem is not null;
        if (LotItem is null) return;
        m_NameText.Text = LotItem.Title!;
        LotItem.Draw(m_ItemCell, m_LootboxIcon);
        m_NewHeroIcon.SetActive(LotItem.Material is { MaterialType: MaterialType.Soul, UnitId: { } unit }
            && !PlayerProfile.Instance.UnitsEverOpened.Contains(unit));
        RefreshView();
    }

    public void RefreshView()
    {
        if (LotItem is null) return;
        m_GreenMark.SetActive(LotItem.IsPurchased);
        m_Banner.SetActive(LotItem.m_IsSale);
        m_Button.Interactable = !LotItem.IsPurchased;
        m_Button.Text = LotItem.IsPurchased ? Localization.Get(LotItem.Price.IsFree ? "market_taken" : "market_bought") : "";
        if (LotItem.IsPurchased) m_Button.ShowNoPrice();
        else m_Button.Show(LotItem.Price);
        m_Button.Style = LotItem is { IsPurchased: false, Price.IsFree: true } ? ButtonStyle.Go : ButtonStyle.Pay;
        Home.Look = LotItem.IsPurchased ? CardLook.Done : CardLook.Plain;
    }

    void OnItemClick()
    {
        if (LotItem is not { IsPurchased: false } lot || UIManager.Instance is not { } screens) return;
        if (lot.m_IsAdPrice && screens.GetDialog<MarketDialog>() is { } market) market.TakeGift(lot);
        else if (screens.GetDialog<LootboxContentDialog>()?.ShowMarketLot(lot) != true) screens.GetDialog<MarketPurchaseDialog>()?.Show(lot);
    }
}
