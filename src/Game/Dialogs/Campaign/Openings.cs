namespace Tyrmoria.Game;

/// <summary>What opens with which mission on Normal, in the words that the player reads.</summary>
static class Openings
{
    static IEnumerable<(string Name, int Mission)> All =>
        Enum.GetValues<BaseBuildingType>().Where(BuildingScreens.LeadsSomewhere)
            .Select(static building => ($"building_{building}", NumberOf(GameData.Instance.GetBaseBuildingUnlockingMissionId(building))))
            .Append(("building_arena", NumberOf(GameData.Instance.PvPData.RequiredMission)))
            .Append(("map_title", NumberOf(Constants.MapLockMissionId)))
            .Append(("quests_title", NumberOf(GameData.Instance.PlayerData.QuestsRequiredMission)))
            .Append(("campaign_on_hard", GameData.Instance.Global.MissionToUnlockHardCampaign))
            .Append(("campaign_on_very_hard", GameData.Instance.Global.MissionToUnlockVeryHardCampaign))
            .Where(static place => place.Item2 > 0);

    static int NumberOf(string? missionId) => MissionsDataStorage.Instance.GetById(missionId)?.GetMissionNumber() ?? 0;

    /// <summary>Empty when nothing does.</summary>
    public static string With(int mission) => UIHelper.List(All.Where(place => place.Mission == mission).Select(static place => Localization.Get(place.Name)));

    /// <summary>None once everything is open.</summary>
    public static (string Name, int Mission)? Next()
    {
        int reached = PlayerProfile.Instance.GetLastCompletedMission(MissionDifficulty.Normal)?.m_Data?.GetMissionNumber() ?? 0;
        int next = All.Select(static place => place.Mission).Where(mission => mission > reached).DefaultIfEmpty().Min();
        return next == 0 ? null : (With(next), next);
    }
}
