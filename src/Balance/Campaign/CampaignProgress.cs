using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>What is open to a player on the map. The client shows it, and the server enforces it.</summary>
public static class CampaignProgress
{
    extension(ICampaignProgress player)
    {
        /// <summary>The number of the furthest mission won on Normal; 0 before the first victory.</summary>
        public int LastMissionNumber => player.GetLastCompletedMission(MissionDifficulty.Normal)?.GetMissionNumber() ?? 0;

        /// <summary>
        /// Each harder campaign opens after a number of missions of the normal one. It stays
        /// open for a player who has won a mission there, even if a new balance opens it later.
        /// </summary>
        public bool IsOpen(MissionDifficulty difficulty) => player.GetLastCompletedMission(difficulty) is not null || difficulty switch
        {
            MissionDifficulty.Hard => player.LastMissionNumber >= GameData.Instance.Global.MissionToUnlockHardCampaign,
            MissionDifficulty.VeryHard => player.LastMissionNumber >= GameData.Instance.Global.MissionToUnlockVeryHardCampaign,
            _ => true,
        };

        /// <summary>Only the next mission of a campaign is open. Missions that the player has won are closed.</summary>
        public bool IsOpen(MissionData mission, MissionDifficulty difficulty) => !player.IsMissionCompleted(mission.Id, difficulty) && player.IsOpen(difficulty)
            && (mission.GetMissionNumber() == 1 || mission.GetPreviousMissionData() is { } before && player.IsMissionCompleted(before.Id, difficulty));
    }
}
