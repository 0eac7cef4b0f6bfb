namespace Tyrmoria.Balance;

/// <summary>What balance records need to know about a player. The caller passes the player to the record's method, because a server has many players.</summary>
public interface ICampaignProgress
{
    bool HasCrownBonus(DateTime processTime);

    /// <summary>A mission without an id counts as completed.</summary>
    bool IsMissionCompleted(string? missionId, MissionDifficulty difficulty);

    /// <summary>Whether the reward on the progress track was taken.</summary>
    bool IsMissionRewarded(string? missionId, MissionDifficulty difficulty);

    MissionData? GetLastCompletedMission(MissionDifficulty difficulty);
}
