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

        /// <summary>What stands between the player and a building: a mission, or its ruins.</summary>
        /// <param name="ruins">a term for whoever could repair it now</param>
        public static string GetWhatOpens(BaseBuildingType type, string ruins) => Helper.IsBuildingUnlocked(type)
            ? Localization.Get(ruins) : MissionsDataStorage.Instance.OpensAfter(GameData.Instance.GetRequiredMission(type));
    }
}
