namespace Tyrmoria.Game;

/// <summary>Shop and market let everybody look into a chest or a stone before it is bought.</summary>
public sealed partial class LootboxContentDialog
{
    public void ShowCashboxLot(ShopData lot)
    {
        if (!TryShow(lot.LootboxId, lot.MaterialId)) return;
        Offer(() => Buy(shown => Shop.TryBuy(lot, shown), lot.LootboxId, leadsElsewhere: true), Cost.Gems(lot.PriceDiamonds));
        if (SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId(lot.MaterialId) is not { } stone || !SoulStones.IsAtMarket(stone)) return;
        Advise("stone_at_market");
    }

    /// <summary>Above the button that buys.</summary>
    void Advise(string text)
    {
        m_BuyHint.Text = Localization.Get(text);
        m_BuyHint.SetActive(true);
        MakeRoom(HintRoom);
    }

    /// <returns>false when nothing has to be drawn from it: the buyer sees all of it on its cell</returns>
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

    /// <param name="tryBuy">pays and asks the server; its callback may come at once</param>
    /// <param name="leadsElsewhere">who can't pay is led to another page of the same screen, and this would stand in the way</param>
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
