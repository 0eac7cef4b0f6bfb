namespace Tyrmoria.Balance;

/// <summary>What records ask about a player. Whoever asks a record hands him over: a server has many.</summary>
public interface ICampaignProgress
{
    bool HasCrownBonus(DateTime processTime);

    /// <summary>A mission without an id counts as completed.</summary>
    bool IsMissionCompleted(string? missionId, MissionDifficulty difficulty);

    /// <summary>Whether the reward on the progress track was taken.</summary>
    bool IsMissionRewarded(string? missionId, MissionDifficulty difficulty);

    MissionData? GetLastCompletedMission(MissionDifficulty difficulty);
}
