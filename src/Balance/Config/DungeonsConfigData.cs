/*
 * Holds the free attempts, prices, reset timer and opening mission of the dungeons. GameData.Init
 * looks for the section among the buildings, but the class derives from GameDataBase directly,
 * whose OnInit is abstract, so there is no base call here.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class DungeonsConfigData() : GameDataBase("dungeons")
{
    /// <summary>The extra attempts for a dungeon that is opened for crystals.</summary>
    public const int BonusAttemptsOnUnlock = 2;

    /// <summary>By day of the week, Sunday first.</summary>
    public int[] m_DefaultFreeTries { get; private set; } = [];

    public string? ResetTimer { get; private set; }
    public string RequiredMission { get; private set; } = "";
    public int UnlockDungeonPrice { get; private set; }
    public int AttemptBuyPriceIncrement { get; private set; }
    public int DefaultAttemptBuyPrice { get; private set; }

    /// <summary>
    /// The day counts from 0, as in System.DayOfWeek: Wednesday is 3 and reads the fourth entry of
    /// the list.
    /// </summary>
    public int GetFreeAttemptsForDayOfWeek(int day) => m_DefaultFreeTries.Inside(day);

    protected override void OnInit(JsonElement json)
    {
        m_DefaultFreeTries = json.Steps("free_attempts", "attempts");
        ResetTimer = json.TextOrNone("reset_timer");
        RequiredMission = json.TextOrEmpty("required_mission");
        UnlockDungeonPrice = json.GetInt("unlock_price");
        AttemptBuyPriceIncrement = json.GetInt("tries_price_incr");
        DefaultAttemptBuyPrice = json.GetInt("tries_price");
    }
}
