namespace Tyrmoria.Client;

public static class BuildingUnlocks
{
    extension(Helper)
    {
        /// <summary>A repaired building stays open; the others wait for their mission, and those without one for nothing.</summary>
        public static bool IsBuildingUnlocked(BaseBuildingType type)
        {
            if (PlayerProfile.Instance.Base.IsBuildingRepaired(type)) return true;
            // Nothing can be done in the barracks yet.
            if (type == BaseBuildingType.barracks) return false;
            return PlayerProfile.Instance.IsMissionCompleted(OpeningMission(type), MissionDifficulty.Normal);
        }
    }

    static string? OpeningMission(BaseBuildingType type)
    {
        GameData balance = GameData.Instance;
        return type switch
        {
            BaseBuildingType.castle => balance.Castle.RequiredMission,
            BaseBuildingType.academy => balance.Academy.RequiredMissionId,
            BaseBuildingType.mage_tower => balance.MageTower.RequiredMission,
            BaseBuildingType.market => balance.Market.RequiredMission,
            BaseBuildingType.dungeons => balance.Dungeons.RequiredMission,
            BaseBuildingType.mine => balance.Mine.RequiredMission,
            BaseBuildingType.ratings => balance.Rating.RequiredMission,
            BaseBuildingType.portal => balance.Portal.RequiredMission,
            BaseBuildingType.tent => balance.Camp.RequiredMissionId,
            _ => null,
        };
    }
}
