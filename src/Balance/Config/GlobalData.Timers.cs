/*
 * Keeps the ids of the timers for quests, map rewards and deals. ReadTimers finds the quest timer
 * directly in the JSON and the others in its objects 'map_chests' and 'deals'.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Which timer resets what.</summary>
public sealed partial class GlobalData
{
    public string QuestsDailyResetTimerId { get; private set; } = "";
    /// <summary>
    /// Unlike the other ids this one can be null, because it is read with TextOrNone.
    /// </summary>
    public string? MapRewardsRefreshTimerId { get; private set; }
    public string DealsDailyTimerId { get; private set; } = "";
    public string DealsWeeklyTimerId { get; private set; } = "";
    public string DealsMonthlyTimerId { get; private set; } = "";

    void ReadTimers(JsonElement json)
    {
        QuestsDailyResetTimerId = json.TextOrEmpty("DailyResetTimer");
        MapRewardsRefreshTimerId = json.Object("map_chests").TextOrNone("reset_timer");
        JsonElement deals = json.Object("deals");
        DealsDailyTimerId = deals.TextOrEmpty("daily_timer");
        DealsWeeklyTimerId = deals.TextOrEmpty("weekly_timer");
        DealsMonthlyTimerId = deals.TextOrEmpty("monthly_timer");
    }
}
