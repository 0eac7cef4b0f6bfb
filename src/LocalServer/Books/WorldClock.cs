namespace Tyrmoria.LocalServer;

/// <summary>How far the world's time is ahead of the machine's.</summary>
[StoredAs("clock")]
public sealed class ClockState : WorldPart
{
    public TimeSpan Ahead { get; set; }
}

partial class WorldState { public ClockState Clock => Part<ClockState>(); }

/// <summary>
/// The time that everything in the world counts by. It never runs back: when the machine's clock was set back, the world goes on
/// from where it was.
/// </summary>
sealed class WorldClock(TimeProvider machine)
{
    readonly Lock m_Lock = new();
    TimeSpan m_Ahead;
    DateTime m_Last;

    public DateTime Now
    {
        get
        {
            lock (m_Lock)
            {
                DateTime now = machine.GetUtcNow().UtcDateTime + m_Ahead;
                if (now < m_Last) (m_Ahead, now) = (m_Ahead + (m_Last - now), m_Last);
                return m_Last = now;
            }
        }
    }

    /// <param name="stored">Is kept up to date for the next start.</param>
    /// <param name="last">when the world was last heard of</param>
    /// <param name="forward">how much time passes at once, for whoever tries what happens tomorrow</param>
    public void GoOn(ClockState stored, DateTime last, TimeSpan forward)
    {
        (m_Ahead, m_Last) = (stored.Ahead + forward, last);
        _ = Now;
        stored.Ahead = m_Ahead;
    }
}
