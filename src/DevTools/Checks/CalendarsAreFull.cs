using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Thirty days of logging in, and an idle reward for every mission.</summary>
sealed class CalendarsAreFull : ICheck
{
    const int Days = 30;

    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<int> days = [.. (LoginQuestsDataStorage.Instance.GetCycleData(0) ?? []).Select(static day => day.Day)];
        for (int day = 1; day <= Days; day++)
            if (!days.Contains(day)) yield return $"log_in_quests: cycle 0 has no day {day}";
        int last = MissionsDataStorage.Instance.LastCampaignMission?.GetMissionNumber() ?? 0;
        if (IdleGrindRewardsConfig.Instance.GetActualIdleGrindReward(last) is null)
            yield return $"mission_economic_zones: none for the last mission, number {last}";
    }
}
