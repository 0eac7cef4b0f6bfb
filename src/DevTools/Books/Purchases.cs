namespace Tyrmoria.DevTools;

/// <summary>What an experienced player buys when the squad has no use for the gold.</summary>
/// <param name="settle">waits until the server has answered everything</param>
sealed class Purchases(Action settle)
{
    /// <summary>How many heroes are released to make room: there are more of them than the player could ever raise.</summary>
    const int Spare = 10;
    const int NearlyAffordable = 2;

    /// <summary>
    /// In crystals: up to the first price the player has the cart at once, and above the second one doesn't save for the next level of the mine.
    /// </summary>
    const int CheapCart = 60, DearMine = 400;

    /// <summary>The share of the gold that the player spends on new goods without thinking.</summary>
    const double CheapRenewal = 0.1;

    static PlayerProfile Player => PlayerProfile.Instance;
    static MarketManager Market => MarketManager.Instance;
    static PromoOffersManager Offers => PromoOffersManager.Instance;

    /// <summary>Has the cart at once while that costs little. Crystals that the next level of the mine doesn't need are spent on heroes.</summary>
    public void SpendCrystals()
    {
        while (Player.IdleGrindInfo.GetInstantCollectPrice() <= CheapCart && Ledger.Enter("cart at once", static () =>
        {
            if (!Player.TrySpendGems(Player.IdleGrindInfo.GetInstantCollectPrice())) return false;
            Session.Current.Wait(static done => IdleGrind.CollectInstant(_ => done()));
            return true;
        })) { }
        int saved = GameData.Instance.Mine.GetMineLevelData(Player.MineInfo.m_Level + 1)?.UnlockCost is { } price and <= DearMine ? price : 0;
        SoulStoneData stone = SoulStones.List().Where(static stone => stone.CrystalsForSingleExchange > 0)
            .MinBy(static stone => stone.CrystalsForSingleExchange)!;
        while (Player.Gems >= saved + stone.CrystalsForSingleExchange && Break(stone)) { }
    }

    /// <summary>Breaks all stones that the player has.</summary>
    public void BreakStones()
    {
        foreach (SoulStoneData stone in SoulStonesDataStorage.Instance.GetData())
            while (SoulStones.Held(stone) > 0 && Break(stone)) { }
    }

    bool Break(SoulStoneData stone)
    {
        if (!Player.EnoughSlotsForHeroes(1)) MakeRoom();
        bool isBroken = Ledger.Enter("heroes called", () => SoulStones.TryBreak(stone, 1));
        settle();
        return isBroken;
    }

    /// <summary>Buys offers that cost something other than gold.</summary>
    public void TakeOffers()
    {
        Offers.RefreshOffers(force: false);
        settle();
        foreach (PromoOfferInfo offer in Offers.Available.Where(static offer => offer.PriceType != PromoOfferPrice.Gold).ToArray())
            Ledger.Enter("offers", () =>
            {
                if (!offer.CanPurchase()) return false;
                Session.Current.Wait(done => Offers.PurchaseOffer(offer, _ => done()));
                return true;
            });
    }

    /// <summary>
    /// Buys the most useful thing that the markets have, but not with gold that a hero's level needs. Saves for the best thing if that is nearly affordable.
    /// </summary>
    public bool TryBuy()
    {
        UnitInfo? next = HeroCare.Next();
        bool isGoldKept = next is not null && HeroTraining.Dust >= next.GetLevelUpPrice().Dust;
        for (MarketViewMode mode = 0; mode < MarketViewMode.Count; mode++)
        {
            if (Market.GetAssortment(mode) is null) Market.TryUpdateAssortment(mode);
            settle();
            if (Market.GetAssortment(mode)?.OfType<MarketLotItem>().Where(lot => !lot.IsPurchased && !(isGoldKept && lot.m_PriceGold > 0)
                && !(next is not null && IsForDust(lot)) && IsInReach(lot) && Use(lot) > 0).MaxBy(Use) is not { } best
                || !Market.CanPurchase(best, false)) continue;
            return Ledger.Enter($"market: {Kind(best)}", () =>
            {
                Session.Current.Wait(done => Market.TryBuy(mode, best, _ => done()));
                return true;
            });
        }
        return false;
    }

    /// <summary>Renews the market's goods when that costs next to nothing for the player, and a hero can still be raised with dust.</summary>
    public bool TryRenew()
    {
        if (HeroCare.Next() is null || Market.GetAssortment(MarketViewMode.Default) is null
            || Market.GetRefreshPrice(MarketViewMode.Default) is not { m_IsCrystals: false } price
            || price.m_Amount > Player.Gold * CheapRenewal) return false;
        return Ledger.Enter("market: new goods", () =>
        {
            bool isAsked = Market.TryRenew(MarketViewMode.Default);
            settle();
            return isAsked;
        });
    }

    static string Kind(MarketLotItem lot) =>
        lot.m_LootboxId ?? (lot.m_EquipmentId is not null ? "clothes" : MaterialsDataStorage.Instance.GetById(lot.m_MaterialId)?.MaterialType.ToString()) ?? "";

    /// <summary>The price is memory dust, which the player keeps while it can raise a hero.</summary>
    static bool IsForDust(MarketLotItem lot) => MaterialsDataStorage.Instance.GetById(lot.m_PriceMaterial)?.MaterialType == MaterialType.UnitLevelingDust;

    static bool IsInReach(MarketLotItem lot) => lot.m_PriceGold > 0 ? lot.m_PriceGold <= Player.Gold * NearlyAffordable : Market.CanPurchase(lot, false);

    /// <summary>How much the player wants the thing; 0 if it isn't needed.</summary>
    static int Use(MarketLotItem lot)
    {
        if (EquipmentDataStorage.Instance.GetById(lot.m_EquipmentId) is { } item)
            return HeroCare.Heroes().Any(hero => hero.GetEquippedItem(item.Type) is not { } worn || worn.m_Data!.Quality < item.Quality) ? 4 : 0;
        if (lot.m_LootboxId is not null) return 1;
        return MaterialsDataStorage.Instance.GetById(lot.m_MaterialId)?.MaterialType switch
        {
            MaterialType.UnitLevelingDust => HeroCare.Next() is null ? 0 : 6,
            MaterialType.SoulStone => 5,
            MaterialType.Scroll => 3,
            MaterialType.Soul => 2,
            MaterialType.Dust => 1,
            _ => 0
        };
    }

    /// <summary>Releases the weakest heroes, who leave a little dust.</summary>
    void MakeRoom()
    {
        HeroRelease.Release([.. Player.PlayerHeroes.Values.Where(static hero => !Player.IsHeroInAnyArmy(hero))
            .OrderBy(static hero => hero.Rank).ThenBy(static hero => hero.Level).Take(Spare)]);
        settle();
    }
}
