namespace Tyrmoria.LocalServer;

/// <summary>What the balance's records ask about the player whose request is being worked on.</summary>
sealed class PlayerProgress(PlayerState player) : ICampaignProgress
{
    /// <summary>Nobody sells the bonus yet.</summary>
    public bool HasCrownBonus(DateTime processTime) => false;

    public bool IsMissionCompleted(string? missionId, MissionDifficulty difficulty) =>
        string.IsNullOrEmpty(missionId) || player.Campaign.IsCompleted(missionId, difficulty);

    public bool IsMissionRewarded(string? missionId, MissionDifficulty difficulty) =>
        missionId is not null && player.Campaign.Missions.TryGetValue(missionId, out Dictionary<int, bool>? done) && done.GetValueOrDefault((int)difficulty);

    public MissionData? GetLastCompletedMission(MissionDifficulty difficulty) =>
        player.Campaign.Missions.Where(mission => mission.Value.ContainsKey((int)difficulty))
            .Select(mission => MissionsDataStorage.Instance.GetById(mission.Key)).MaxBy(mission => mission?.GetMissionNumber() ?? 0);
}
