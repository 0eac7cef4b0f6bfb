namespace Tyrmoria.Game;

/// <summary>
/// Notices when a day, a week, a season or an event has ended or begun, or when the enemies have become more careless. It uses the server's clock, and works
/// also after the computer was asleep.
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

    /// <returns>true once for each such change, at most about a second late</returns>
    public bool HasTurned()
    {
        if (GameTime.RealtimeSinceStartup < m_LookAgain) return false;
        m_LookAgain = GameTime.RealtimeSinceStartup + Pause;
        return Look();
    }

    /// <summary>A method of its own, because a closure is allocated at the beginning of its method, and <see cref="HasTurned"/> runs in each frame.</summary>
    bool Look()
    {
        (DateTime before, DateTime now) = (m_Looked, ServerTime.UtcNow);
        m_Looked = now;
        // Before the balance is loaded no timer is known. If the clock was set back, the watch begins anew.
        bool isKnown = m_NextTimer != DateTime.MaxValue && before <= now,
            // Some texts say "today" and mean the player's local date.
            hasTurned = isKnown && (m_NextTimer <= now || m_MoreCareless <= now || before.ToLocalTime().Date != now.ToLocalTime().Date
                // A season still runs at the exact moment of its end.
                || Seasons.Any(end => before <= end && end < now));
        if (!isKnown || hasTurned) m_NextTimer = NextTimer();
        // Calculated anew each time, because each new victory changes it.
        m_MoreCareless = now + PlayerProfile.Instance.UntilSomeMoreCareless;
        return hasTurned;
    }

    static DateTime NextTimer() =>
        TimersDataStorage.Instance.Records.Select(static timer => Helper.ParseGameTimer(timer.Id)).DefaultIfEmpty(DateTime.MaxValue).Min();
}
