namespace Tyrmoria.DevTools;

/// <summary>The crystal mine: emptied, and dug deeper.</summary>
sealed class MineMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public bool CollectCrystals(Random dice) => Player.MineInfo.TryCollectProducedCrystals();

    [Often(3)]
    public bool DeepenMine(Random dice) =>
        Player.Base.IsBuildingRepaired(Core.BaseBuildingType.mine) && Player.MineInfo.GetProducedGemsAmount() == 0 && Player.MineInfo.TryBuyLevel();
}
