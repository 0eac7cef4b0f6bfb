namespace Tyrmoria.LocalServer;

/// <summary>How far a player has come on the map.</summary>
static class CampaignRules
{
    public static bool IsCompleted(this CampaignState campaign, string missionId, MissionDifficulty difficulty) =>
        campaign.Missions.TryGetValue(missionId, out Dictionary<int, bool>? difficulties) && difficulties.ContainsKey((int)difficulty);

    /// <summary>The next one of its campaign; the harder campaigns open after so many missions of the normal one.</summary>
    public static bool IsOpen(this CampaignState campaign, MissionData mission, MissionDifficulty difficulty)
    {
        if (campaign.IsCompleted(mission.Id, difficulty)) return false;
        int needed = difficulty switch
        {
            MissionDifficulty.Hard => GameData.Instance.Global.MissionToUnlockHardCampaign,
            MissionDifficulty.VeryHard => GameData.Instance.Global.MissionToUnlockVeryHardCampaign,
            _ => 0,
        };
        if (needed > 0 && campaign.LastNumber() < needed) return false;
        return mission.GetMissionNumber() <= 1 || mission.GetPreviousMissionData() is { } before && campaign.IsCompleted(before.Id, difficulty);
    }

    public static void Complete(this CampaignState campaign, MissionData mission, MissionDifficulty difficulty)
    {
        if (!campaign.Missions.TryGetValue(mission.Id, out Dictionary<int, bool>? difficulties)) campaign.Missions[mission.Id] = difficulties = [];
        difficulties.TryAdd((int)difficulty, false);
    }

    /// <summary>Of the missions that were won on Normal; 0 before the first victory.</summary>
    public static int LastNumber(this CampaignState campaign) => campaign.GetLastCompletedMission(MissionDifficulty.Normal)?.GetMissionNumber() ?? 0;
}
