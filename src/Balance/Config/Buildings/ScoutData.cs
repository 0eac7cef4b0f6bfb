/*
 * Holds what the scout missions demand and cost: the player level, the free attempts, and one
 * price list each for attempts and help attempts. OnInit fills the values from the section, and
 * the two getters look a price up by its step, where step 0 is the first entry.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The scout missions of a guild.</summary>
public sealed class ScoutData() : BuildingData("scout")
{
    public int RequiredPlayerLevel { get; private set; }
    public int[] m_AttemptsPrices { get; private set; } = [];
    public int FreeAttemtsPerMission { get; private set; }
    public int FreeHelpAttempts { get; private set; }
    public string HelpAttemptsResetTimerId { get; private set; } = "";
    public int[] m_HelpAttemptsPrices { get; private set; } = [];

    public int GetAttemptPrice(int step) => m_AttemptsPrices.PriceAt(step);
    public int GetHelpAttemptPrice(int step) => m_HelpAttemptsPrices.PriceAt(step);

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredPlayerLevel = json.GetInt("level");
        m_AttemptsPrices = json.Prices("attempts", "crystals");
        FreeAttemtsPerMission = json.GetInt("free_attempts", 0);
        FreeHelpAttempts = json.GetInt("free_help_attempts", 0);
        HelpAttemptsResetTimerId = json.TextOrEmpty("help_attempts_reset_timer");
        // An entry without 'crystals' still takes its place in the list, with the price 0, so the
        // later steps keep their positions.
        m_HelpAttemptsPrices = json.Objects("help_attempts", static element => element.GetInt("crystals", 0));
        // An empty list is only logged and the load goes on, so GetHelpAttemptPrice can be called
        // on a list without entries.
        if (m_HelpAttemptsPrices.Length == 0) Log.Warning("Balance config: 'help_attempts' holds no price, so that it is not offered");
    }
}
