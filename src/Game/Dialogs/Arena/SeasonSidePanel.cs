/*
 * Fills a side panel from one server reply about the seasons. Show sets the title, lets
 * ShowLeaders fill the ranking rows, then compares three times from the reply with the server
 * clock to tell a running season, a pause or neither. That result decides whether the countdown
 * runs and towards which time, and tells the caller if a season is on.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The best of the last season, and how long this one lasts.</summary>
sealed class SeasonSidePanel : Behaviour
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_TimeLeftTitle = null!;
    [FromLayout] Countdown m_TimeLeft = null!;
    [FromLayout] Label[] m_Positions = null!;
    [FromLayout] Label[] m_Players = null!;
    [FromLayout] Label[] m_Results = null!;

    /// <param name="turned">called when the season ends or the next one begins</param>
    /// <returns>whether a season is running</returns>
    public bool Show(RatingDialog.TabType viewMode, JsonObject reply, Action turned)
    {
        Object.SetActive(true);
        bool isArena = viewMode == RatingDialog.TabType.PvP;
        m_Title.Text = Localization.Get(isArena ? "arena_season_title" : "previous_season_leaders");
        ShowLeaders(reply, isArena);

        // A missing or unreadable time becomes DateTime.MinValue, which lies in the past. If all
        // three are missing, neither season nor pause applies and the countdown is hidden.
        DateTime start = Time("current_season_start"), end = Time("current_season_end"), next = Time("next_season_start"), now = ServerTime.UtcNow;
        if (isArena)
        {
            LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.pvp_current_season_start, start);
            LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.pvp_next_season_start, next);
        }
        // The start is exclusive, the end inclusive. With start 0, end 10 and next 12, the moment
        // 10 still runs, 11 is a pause and 13 is neither.
        bool isRunning = now > start && now <= end, isPause = !isRunning && now <= next;
        m_TimeLeftTitle.SetActive(isRunning || isPause);
        m_TimeLeft.Object.SetActive(isRunning || isPause);
        m_TimeLeftTitle.Text = Localization.Get(isRunning ? "season_left" : "pvp_next_season");
        if (isRunning || isPause) m_TimeLeft.Show(isRunning ? end : next, turned);
        else m_TimeLeft.Stop();
        return isRunning;

        DateTime Time(string key) => Helper.TryParseDateTime(reply.Get<string>(key), out DateTime time) ? time : DateTime.MinValue;
    }

    void ShowLeaders(JsonObject reply, bool isArena)
    {
        List<(string Id, string Name, int Value, int Position)> leaders = [];
        reply.ReadEach("previous_leaders", told => leaders.Add(
            (told.Get<string>("id") ?? "", told.Get<string>("name") ?? "", told.GetInt(isArena ? "rating" : "season_xp"), told.GetInt("position", 0))));
        // Equal ratings are ordered by id, so arena rows don't depend on the order of the reply.
        // Other tabs follow the position that was sent.
        leaders = isArena ? [.. leaders.OrderByDescending(static one => one.Value).ThenByDescending(static one => one.Id, StringComparer.Ordinal)]
            : [.. leaders.OrderBy(static one => one.Position)];
        // Rows without a leader are blanked but keep their number. Leaders beyond the last row are
        // dropped.
        for (int i = 0; i < m_Players.Length; i++)
        {
            m_Positions[i].Text = UIHelper.FormatLongNumber(i + 1);
            m_Players[i].Text = i < leaders.Count ? leaders[i].Name : "";
            m_Results[i].Text = i < leaders.Count ? UIHelper.FormatLongNumber(leaders[i].Value) : "";
        }
    }
}
