namespace Tyrmoria.Client;

/// <summary>The deals of a category take turns; this is whose turn it is.</summary>
public sealed class DealsCyclesInfo(DealsCategory type, JsonObject json)
{
    int m_Cycle = json.GetInt("cycle", 0);
    DateTime m_UpdateTime = json.GetTime("update");

    public int GetCycle()
    {
        TryIncrementCycle();
        return m_Cycle % (type.MaxCycle + 1);
    }

    /// <summary>Counts the days, weeks or months that have begun since it was asked last.</summary>
    public void TryIncrementCycle()
    {
        DateTime now = ServerTime.UtcNow;
        for (DateTime next = Next(m_UpdateTime); next < now; next = Next(next)) m_Cycle++;
        m_UpdateTime = now;
    }

    DateTime Next(DateTime after) => Helper.ParseGameTimer(type.TimerId, after);
}

static class DealsCategories
{
    extension(DealsCategory category)
    {
        public string TimerId => category switch
        {
            DealsCategory.Daily => GameData.Instance.Global.DealsDailyTimerId,
            DealsCategory.Weekly => GameData.Instance.Global.DealsWeeklyTimerId,
            _ => GameData.Instance.Global.DealsMonthlyTimerId,
        };

        public int MaxCycle => category switch
        {
            DealsCategory.Daily => DealsDataStorage.Instance.MaxCycleDaily,
            DealsCategory.Weekly => DealsDataStorage.Instance.MaxCycleWeekly,
            _ => DealsDataStorage.Instance.MaxCycleMonthly,
        };
    }
}
