namespace Tyrmoria.DevTools;

sealed class CastleMoves : Moves
{
    public bool Repair(Random dice) =>
        PlayerProfile.Instance.TryRepairBuilding((BaseBuildingType)dice.Next((int)BaseBuildingType.castle, (int)BaseBuildingType.expedition));
}
