namespace Tyrmoria.Game;

/// <summary>
/// Finds a screen where the player can get more of a material right now. If there is none, no screen opens, and only the notice says how to get more.
/// </summary>
static class WhereMore
{
    static PlayerProfile Player => PlayerProfile.Instance;

    /// <returns>false when there is no such place at present</returns>
    public static bool Open(MaterialData? material)
    {
        if (!Player.IsInited || PlaceOf(material) is not { } screen || !Navigator.Current.CanOpen(screen)) return false;
        Navigator.Current.Open(screen, screen == GameNavigator.Shop ? material?.Id : null);
        return true;
    }

    /// <summary>Gold is always for sale.</summary>
    static string? PlaceOf(MaterialData? material) =>
        material is null or { MaterialType: MaterialType.Gold }
            || Player.FreeDailyDeals.Any(deal => Player.GetDealsLeft(deal) > 0 && Holds(deal, material)) ? GameNavigator.Shop
        : material.MaterialType == MaterialType.Crystals ? Player.MineInfo.IsOpened() && Player.MineInfo.GetProducedGemsAmount() > 0 ? "Mine" : null
        : Player.Base.IsBuildingRepaired(BaseBuildingType.market) && IsAtMarket(material) ? GameNavigator.Market : null;

    static bool Holds(DealsData deal, MaterialData material) =>
        material.MaterialType == MaterialType.Crystals ? deal.Crystals > 0 : LootsDataStorage.Instance.GetById(deal.LootId)?.HasMaterial(material.Id) == true;

    static bool IsAtMarket(MaterialData material) =>
        MarketManager.Instance.GetAssortment(MarketViewMode.Default)?.Any(lot => lot is { IsPurchased: false } && lot.m_MaterialId == material.Id) == true;
}
