namespace Tyrmoria.Client;

public static class BuildingUnlocks
{
    extension(Helper)
    {
        /// <summary>A repaired building stays open; the others wait for their mission, and those without one, like the tent, for nothing.</summary>
        public static bool IsBuildingUnlocked(BaseBuildingType type)
        {
            if (PlayerProfile.Instance.Base.IsBuildingRepaired(type)) return true;
            // Nothing can be done in the barracks yet.
            if (type == BaseBuildingType.barracks) return false;
            return PlayerProfile.Instance.IsMissionCompleted(GameData.Instance.GetRequiredMission(type), MissionDifficulty.Normal);
        }
    }
}
