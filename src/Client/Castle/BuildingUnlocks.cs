namespace Tyrmoria.Client;

public static class BuildingUnlocks
{
    extension(Helper)
    {
        /// <summary>A repaired building stays open. The others open with their mission; those without a mission, like the tent, are always open.</summary>
        public static bool IsBuildingUnlocked(BaseBuildingType type)
        {
            if (PlayerProfile.Instance.Base.IsBuildingRepaired(type)) return true;
            // Nothing can be done in the barracks yet.
            if (type == BaseBuildingType.barracks) return false;
            return PlayerProfile.Instance.IsMissionCompleted(GameData.Instance.GetRequiredMission(type), MissionDifficulty.Normal);
        }

        /// <summary>Says what the player has to do to open a building: win a mission, or repair its ruins.</summary>
        /// <param name="ruins">term of the text for a building that could be repaired now</param>
        public static string GetWhatOpens(BaseBuildingType type, string ruins) => Helper.IsBuildingUnlocked(type)
            ? Localization.Get(ruins) : MissionsDataStorage.Instance.OpensAfter(GameData.Instance.GetRequiredMission(type));
    }
}
