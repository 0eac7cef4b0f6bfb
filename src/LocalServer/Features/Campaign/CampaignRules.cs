namespace Tyrmoria.LocalServer;

/// <summary>How far a player has come on the map.</summary>
static class CampaignRules
{
    public static bool IsCompleted(this CampaignState campaign, string missionId, MissionDifficulty difficulty) =>
        campaign.Missions.TryGetValue(missionId, out Dictionary<int, bool>? difficulties) && difficulties.ContainsKey((int)difficulty);

    public static void Complete(this CampaignState campaign, MissionData mission, MissionDifficulty difficulty)
    {
        if (!campaign.Missions.TryGetValue(mission.Id, out Dictionary<int, bool>? difficulties)) campaign.Missions[mission.Id] = difficulties = [];
        difficulties.TryAdd((int)difficulty, false);
    }
}
