using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer;

/// <summary>How far a player has come on the map.</summary>
static class Campaign
{
    public static bool IsCompleted(PlayerState player, string missionId, MissionDifficulty difficulty) =>
        player.Missions.TryGetValue(missionId, out Dictionary<int, bool>? difficulties) && difficulties.ContainsKey((int)difficulty);

    /// <summary>The next one of its campaign; the harder campaigns open after so many missions of the normal one.</summary>
    public static bool IsOpen(PlayerState player, MissionData mission, MissionDifficulty difficulty)
    {
        if (IsCompleted(player, mission.Id, difficulty)) return false;
        int needed = difficulty switch
        {
            MissionDifficulty.Hard => GameData.Instance.Global.MissionToUnlockHardCampaign,
            MissionDifficulty.VeryHard => GameData.Instance.Global.MissionToUnlockVeryHardCampaign,
            _ => 0,
        };
        if (needed > 0 && LastNumber(player) < needed) return false;
        return mission.GetMissionNumber() <= 1 || mission.GetPreviousMissionData() is { } before && IsCompleted(player, before.Id, difficulty);
    }

    public static void Complete(PlayerState player, MissionData mission, MissionDifficulty difficulty)
    {
        if (!player.Missions.TryGetValue(mission.Id, out Dictionary<int, bool>? difficulties)) player.Missions[mission.Id] = difficulties = [];
        difficulties.TryAdd((int)difficulty, false);
    }

    /// <summary>The account's experience, level by level, as the client reckons it as well.</summary>
    public static void AddExperience(PlayerState player, int amount)
    {
        GlobalData global = GameData.Instance.Global;
        if (player.Level >= global.MaxAccountLevel) return;
        player.Experience += amount;
        while (player.Level < global.MaxAccountLevel && player.Experience >= player.Level * global.LevelingAccountMultiplier)
        {
            player.Experience -= player.Level * global.LevelingAccountMultiplier;
            player.Level++;
        }
    }

    static int LastNumber(PlayerState player)
    {
        int last = 0;
        foreach ((string id, Dictionary<int, bool> difficulties) in player.Missions)
            if (difficulties.ContainsKey((int)MissionDifficulty.Normal)) last = Math.Max(last, MissionsDataStorage.Instance.GetById(id)?.GetMissionNumber() ?? 0);
        return last;
    }
}
