/*
 * Holds the arena's entry condition, battle time limit, ticket rules and crystal prices. OnInit
 * lets BuildingData read the JSON object first, then takes the arena's own keys from the same
 * object, and the two price methods look up the tables filled there.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The arena.</summary>
public sealed class PvPData() : BuildingData("pvp")
{
    public string RequiredMission { get; private set; } = "";
    public float PvpBattleTimeLimit { get; private set; }

    /// <summary>Tickets come back by themselves up to this number.</summary>
    public int PvpTicketsAmount { get; private set; }

    public string DailyResetTimerId { get; private set; } = "";

    /// <summary>Seconds for one ticket to come back.</summary>
    public float TicketGenerateTime { get; private set; }

    public int[] m_TicketsRefreshPrices { get; private set; } = [];
    public int[] MatchmakingRefreshPrice { get; private set; } = [];

    /// <summary>
    /// Steps count from 0 and the last price repeats: with prices 10, 20 and 30, step 5 costs 30.
    /// An empty table gives Steps.NotOffered.
    /// </summary>
    public int GetTicketsRefreshPrice(int step) => m_TicketsRefreshPrices.PriceAt(step);
    public int GetMatchmakingRefreshPrice(int step) => MatchmakingRefreshPrice.PriceAt(step);

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrEmpty("required_mission");
        PvpBattleTimeLimit = json.GetFloat("battle_time_limit");
        PvpTicketsAmount = json.GetInt("tickets_amount");
        DailyResetTimerId = json.TextOrEmpty("daily_reward_timer");
        TicketGenerateTime = json.GetFloat("ticket_refresh_time");
        m_TicketsRefreshPrices = json.Prices("ticket_prices", "crystals");
        MatchmakingRefreshPrice = json.Prices("matchmaking_prices", "crystals");
    }
}
