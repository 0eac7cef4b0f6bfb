namespace Tyrmoria.Balance;

/// <summary>What records ask about the player.</summary>
public interface ICampaignProgress
{
    bool HasCrownBonus(DateTime processTime);

    /// <summary>A mission without an id counts as completed.</summary>
    bool IsMissionCompleted(string? missionId, MissionDifficulty difficulty);

    /// <summary>Whether the reward on the progress track was taken.</summary>
    bool IsMissionRewarded(string? missionId, MissionDifficulty difficulty);

    MissionData? GetLastCompletedMission(MissionDifficulty difficulty);
}

/// <summary>The client puts the player in here; without one, nothing has been completed.</summary>
public static class CampaignProgress
{
    public static ICampaignProgress Current { get; set; } = new NoPlayer();

    sealed class NoPlayer : ICampaignProgress
    {
        public bool HasCrownBonus(DateTime processTime) => false;
        public bool IsMissionCompleted(string? missionId, MissionDifficulty difficulty) => string.IsNullOrEmpty(missionId);
        public bool IsMissionRewarded(string? missionId, MissionDifficulty difficulty) => false;
        public MissionData? GetLastCompletedMission(MissionDifficulty difficulty) => null;
    }
}
