using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.Client;

/// <summary>More places for heroes: a few at a time, each time dearer.</summary>
public static class HeroPlaces
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static GlobalData Rules => GameData.Instance.Global;

    public static int PriceInGold => Rules.GetCollectionExpandGoldPrice(Player.HeroesCollectionSlotsExpandStep);
    public static int PriceInCrystals => Rules.GetCollectionExpandCrystalsPrice(Player.HeroesCollectionSlotsExpandStep);

    /// <summary>A player who can't pay is told so and led to where there is more gold, or more crystals.</summary>
    public static bool TryBuy(bool withGold)
    {
        if (withGold ? !Player.TrySpendGold(PriceInGold, true) : !Player.TrySpendGems(PriceInCrystals, true)) return false;
        Player.ExpandHeroesCollectionSlots();
        GameRequest.HeroesCollectionSlotsExpand(withGold);
        return true;
    }
}
