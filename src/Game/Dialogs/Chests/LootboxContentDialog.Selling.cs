namespace Tyrmoria.Game;

/// <summary>The part for the shop and the market, where the player can look into a chest or a stone before buying it.</summary>
public sealed partial class LootboxContentDialog
{
    public void ShowCashboxLot(ShopData lot)
    {
        if (!TryShow(lot.LootboxId, lot.MaterialId)) return;
        Offer(() => Buy(shown => Shop.TryBuy(lot, shown), lot.LootboxId, leadsElsewhere: true), Cost.Gems(lot.PriceDiamonds));
        if (SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId(lot.MaterialId) is not { } stone || !SoulStones.IsAtMarket(stone)) return;
        Advise("stone_at_market");
    }

    /// <summary>Shows a hint above the button that buys.</summary>
    void Advise(string text)
    {
        m_BuyHint.Text = Localization.Get(text);
        m_BuyHint.SetActive(true);
        MakeRoom(HintRoom);
    }

    /// <returns>false if nothing in the lot is drawn by chance: then its cell already shows everything</returns>
    public bool ShowMarketLot(MarketLotItem lot)
    {
        if (!TryShow(lot.m_LootboxId, lot.m_MaterialId))
        {
            if (LootsDataStorage.Instance.GetById(lot.m_LootId) is not { } loot) return false;
            ShowLootItems(loot, lot.m_LootAmount);
        }
        Offer(() => Buy(shown => MarketManager.Instance.TryBuy(MarketDialog.MarketMode, lot, shown), lot.m_LootboxId, leadsElsewhere: false), lot.Price);
        if (lot.m_IsSale) Advise("market_sale_price");
        return true;
    }

    bool TryShow(string? lootboxId, string? materialId)
    {
        if (LootboxesDataStorage.Instance.GetById(lootboxId) is { } chest) ShowLootboxContent(chest);
        else if (SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId(materialId) is { } stone) ShowSoulstoneContent(stone);
        else return false;
        return true;
    }

    /// <param name="tryBuy">pays and sends the request; its callback may run before it returns</param>
    /// <param name="leadsElsewhere">true if a player who can't pay is led to another page
    /// of the same screen. The dialog closes then, because it would cover that page</param>
    void Buy(Func<Action<PaymentResult>, bool> tryBuy, string? chest, bool leadsElsewhere)
    {
        Waiting.Hold();
        bool isPaid = tryBuy(bought =>
        {
            Waiting.End();
            Hide();
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(bought, RewardSource.Market, chest);
        });
        if (isPaid) return;
        Waiting.End();
        if (leadsElsewhere) Hide();
    }
}
