namespace Tyrmoria.Game;

/// <summary>
/// Notices when a day, a week, a season or an event has ended or begun, or enemies have grown more careless, by the server's clock and also after a
/// night's sleep.
/// </summary>
sealed class TurnWatch
{
    const double Pause = 1;

    double m_LookAgain;
    DateTime m_Looked = DateTime.MaxValue, m_NextTimer = DateTime.MaxValue, m_MoreCareless = DateTime.MaxValue;

    static IEnumerable<DateTime> Seasons =>
    [
        PvpManager.Instance.CurrentSeasonEnd, SiegeManager.Instance.CurrentSiegeEnd, SiegeManager.Instance.NextSiegeStart,
        .. EventsManager.Instance.Events.SelectMany(static one => new[] { one.EndTime, one.NextEventStartTime }),
    ];

    /// <returns>once for each turn, about a second later at most</returns>
    public bool HasTurned()
    {
        if (GameTime.RealtimeSinceStartup < m_LookAgain) return false;
        m_LookAgain = GameTime.RealtimeSinceStartup + Pause;
        return Look();
    }

    /// <summary>Apart, because a closure is made wherever its method begins, and that one begins with each frame.</summary>
    bool Look()
    {
        (DateTime before, DateTime now) = (m_Looked, ServerTime.UtcNow);
        m_Looked = now;
        // Before the balance is read nobody knows of any timer, and a clock that was put back begins anew.
        bool isKnown = m_NextTimer != DateTime.MaxValue && before <= now,
            // Some words say "today", and mean the clock on the player's wall.
            hasTurned = isKnown && (m_NextTimer <= now || m_MoreCareless <= now || before.ToLocalTime().Date != now.ToLocalTime().Date
                // In its last moment a season still runs.
                || Seasons.Any(end => before <= end && end < now));
        if (!isKnown || hasTurned) m_NextTimer = NextTimer();
        // Each new victory moves it.
        m_MoreCareless = now + PlayerProfile.Instance.UntilSomeMoreCareless;
        return hasTurned;
    }

    static DateTime NextTimer() =>
        TimersDataStorage.Instance.Records.Select(static timer => Helper.ParseGameTimer(timer.Id)).DefaultIfEmpty(DateTime.MaxValue).Min();
}
