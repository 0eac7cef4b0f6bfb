using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>What is open to a player on the map. The client shows it, and the server keeps to it.</summary>
public static class CampaignProgress
{
    extension(ICampaignProgress player)
    {
        /// <summary>Of the furthest mission that was won on Normal; 0 before the first victory.</summary>
        public int LastMissionNumber => player.GetLastCompletedMission(MissionDifficulty.Normal)?.GetMissionNumber() ?? 0;

        /// <summary>
        /// The harder campaigns open after so many missions of the normal one. Whoever has won there keeps them, also when they open later now.
        /// </summary>
        public bool IsOpen(MissionDifficulty difficulty) => player.GetLastCompletedMission(difficulty) is not null || difficulty switch
        {
            MissionDifficulty.Hard => player.LastMissionNumber >= GameData.Instance.Global.MissionToUnlockHardCampaign,
            MissionDifficulty.VeryHard => player.LastMissionNumber >= GameData.Instance.Global.MissionToUnlockVeryHardCampaign,
            _ => true,
        };

        /// <summary>Only the next mission of a campaign is open, and none that was won.</summary>
        public bool IsOpen(MissionData mission, MissionDifficulty difficulty) => !player.IsMissionCompleted(mission.Id, difficulty) && player.IsOpen(difficulty)
            && (mission.GetMissionNumber() == 1 || mission.GetPreviousMissionData() is { } before && player.IsMissionCompleted(before.Id, difficulty));
    }
}
