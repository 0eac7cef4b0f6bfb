/*
 * Shows one gift in a cell of the deals list and lets the player take it. InitCell keeps the deal
 * and fills the reward cells, then UpdateCell draws what depends on the number of times left.
 * OnClickBuy sends the request and calls UpdateCell again when the answer arrives.
 */
namespace Tyrmoria.Game;

/// <summary>One gift: what is in it, and how often it can still be taken.</summary>
public sealed class DealsScrollItem : ListCell
{
    [FromLayout] Card m_Frame = null!;
    [FromLayout] Label m_PurchaseText = null!;
    [FromLayout] BaseItemCell[] m_RewardCells = null!;
    [FromLayout] Button m_BuyButton = null!;
    [FromLayout] RedPoint m_DailyDealNotification = null!;
    [FromLayout] Icon m_Taken = null!;

    DealsData m_Deal = null!;

    bool IsUsedUp => PlayerProfile.Instance.GetDealsLeft(m_Deal) <= 0;

    /// <summary>
    /// Rewards fill the cells from the left without gaps: gold, crystals, loot. A gift with gold
    /// and a loot but no crystals uses cells 0 and 1, filled ends at 2, and the rest are hidden. A
    /// gift with all three needs at least three cells in the layout.
    /// </summary>
    public void InitCell(DealsData data)
    {
        m_Deal = data;
        int filled = 0;
        if (data.Gold > 0) m_RewardCells[filled++].SetupCurrencyContent(isGold: true, data.Gold);
        if (data.Crystals > 0) m_RewardCells[filled++].SetupCurrencyContent(isGold: false, data.Crystals);
        if (LootsDataStorage.Instance.GetById(data.LootId) is { } loot) Show(m_RewardCells[filled++], loot);
        for (int i = 0; i < m_RewardCells.Length; i++) m_RewardCells[i].Object.SetActive(i < filled);
        UpdateCell();
    }

    /// <summary>A loot gives one of its entries. If it has only one, that one is shown.</summary>
    static void Show(BaseItemCell cell, LootData loot)
    {
        // The pattern fits only exactly one material together with no equipment; any other loot is
        // shown as a loot.
        if (loot is { m_Materials: [var only], m_Equipment: [] }) cell.SetupItemContent(null, only.m_MaterialId, only.m_Quantity);
        else cell.SetupLootContent(loot);
    }

    public void UpdateCell()
    {
        m_PurchaseText.SetActive(!IsUsedUp);
        m_BuyButton.Text = Localization.Get(IsUsedUp ? "market_taken" : "free_text");
        m_PurchaseText.Text = Localization.Format("purchases_count", Math.Max(0, PlayerProfile.Instance.GetDealsLeft(m_Deal)));
        m_Frame.Look = IsUsedUp ? CardLook.Done : CardLook.Ready;
        m_Taken.SetActive(IsUsedUp);
        m_BuyButton.Style = IsUsedUp ? ButtonStyle.Asleep : ButtonStyle.Go;
        foreach (BaseItemCell cell in m_RewardCells) cell.HasShadow = IsUsedUp;
        if (IsUsedUp) m_DailyDealNotification.Hide();
        else m_DailyDealNotification.Show();
    }

    void OnClickBuy()
    {
        // The button still reacts when the gift is used up, and then tells how long the wait is,
        // measured by the server's time.
        if (IsUsedUp)
        {
            TimeSpan left = Helper.ParseGameTimer(m_Deal.Category.TimerId) - ServerTime.UtcNow;
            Navigator.Current.Toast(Localization.Format("wait_for_refresh", UIHelper.TimeLeft(left)));
            return;
        }
        ShopDialog dialog = Object.GetInParents<ShopDialog>()!;
        // The hold lasts until the answer comes. It ends before success is checked, so a failed
        // request, where given is null, releases the dialog too.
        dialog.Waiting.Hold();
        Shop.TakeDeal(m_Deal, given =>
        {
            dialog.Waiting.End();
            UpdateCell();
            if (given is null) Navigator.Tell("inapp_purchase_failed");
            else UIManager.Instance?.GetDialog<RewardDialog>()?.Show(given, RewardSource.Purchase);
        });
    }
}
