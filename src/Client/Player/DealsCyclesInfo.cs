namespace Tyrmoria.Client;

/// <summary>The deals of a category take turns; this counts the rounds.</summary>
public sealed class DealsCyclesInfo(DealsCategory type, JsonObject json)
{
    readonly (int Cycle, DateTime Time) m_Told = (json.GetInt("cycle", 0), json.GetTime("update"));

    int m_Cycle = json.GetInt("cycle", 0);
    DateTime m_UpdateTime = json.GetTime("update");

    public int GetCycle()
    {
        TryIncrementCycle();
        return type.GetCycle(m_Cycle);
    }

    /// <summary>Counts the days, weeks or months that have begun since it was asked last.</summary>
    public void TryIncrementCycle()
    {
        DateTime now = ServerTime.UtcNow;
        // If the clock was set back, days may have been counted that hadn't begun. So the count starts again from what the server told.
        if (now < m_UpdateTime) (m_Cycle, m_UpdateTime) = m_Told;
        m_Cycle += type.CountRounds(m_UpdateTime, now);
        m_UpdateTime = now;
    }
}
