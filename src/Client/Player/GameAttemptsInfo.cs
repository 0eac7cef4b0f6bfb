namespace Tyrmoria.Client;

/// <summary>A counter that is reset whenever a timer of the balance runs out.</summary>
public sealed class GameAttemptsInfo(JsonObject json, string valueKey, string timeKey, string timerId, int defaultValue)
{
    int m_Value = json.GetInt(valueKey, 0);
    DateTime m_ResetTime = Helper.ParseGameTimer(timerId, json.GetTime(timeKey));

    public int GetValue()
    {
        TryReset();
        return m_Value;
    }

    public void Increment()
    {
        TryReset();
        m_Value++;
    }

    public void TryReset()
    {
        if (m_ResetTime > ServerTime.UtcNow) return;
        m_ResetTime = Helper.ParseGameTimer(timerId);
        m_Value = defaultValue;
    }
}
