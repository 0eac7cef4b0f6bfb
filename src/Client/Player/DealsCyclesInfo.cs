namespace Tyrmoria.Client;

/// <summary>The deals of a category take turns; this is whose turn it is.</summary>
public sealed class DealsCyclesInfo(DealsCategory type, JsonObject json)
{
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
        m_Cycle += type.CountRounds(m_UpdateTime, now);
        m_UpdateTime = now;
    }
}
