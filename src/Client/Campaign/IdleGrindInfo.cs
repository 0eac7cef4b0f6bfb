namespace Tyrmoria.Client;

/// <summary>What the squad gathers while the player is away: since when, and what it costs not to wait.</summary>
public sealed class IdleGrindInfo
{
    public static event Action? OnInfoUpdated;

    int m_InstantCollectStep;
    DateTime m_InstantCollectRefreshNext = PlayerProfile.Never;

    static IdleGrindData Rules => GameData.Instance.IdleGrind;

    /// <summary>The latest possible date until the server tells it.</summary>
    public DateTime RecentCollectTime { get; private set; } = DateTime.MaxValue;

    public void UpdateInfo(JsonObject json)
    {
        m_InstantCollectStep = json.GetInt("instant_collect_price_step", m_InstantCollectStep);
        m_InstantCollectRefreshNext = json.GetTime("instant_collect_price_step_refresh_next", m_InstantCollectRefreshNext);
        RecentCollectTime = json.GetTime("recent_collect_timestamp", RecentCollectTime);
        OnInfoUpdated.RaiseSafely();
    }

    public int GetInstantCollectStep()
    {
        TryRefreshStep();
        return m_InstantCollectStep;
    }

    public void IncrementInstantCollectStep()
    {
        TryRefreshStep();
        m_InstantCollectStep++;
    }

    public int GetInstantCollectPrice() => Rules.GetInstantCollectPrice(GetInstantCollectStep());
    public bool CanCollectRewards() => (ServerTime.UtcNow - RecentCollectTime).TotalSeconds > Rules.CollectingFrameSeconds;

    /// <summary>How many stretches of the road can be collected now, as the server counts them.</summary>
    public int GetStretches() =>
        (int)Math.Round(Math.Min((ServerTime.UtcNow - RecentCollectTime).TotalSeconds, Rules.MaxCollectingSeconds) / Rules.CollectingFrameSeconds);

    public bool CanCollectMaxRewards() => GetTimeToCollectMaxRewards() <= ServerTime.UtcNow;

    public DateTime GetTimeToCollectMaxRewards() =>
        RecentCollectTime == DateTime.MaxValue ? DateTime.MaxValue : RecentCollectTime.AddSeconds(Rules.MaxCollectingSeconds);

    /// <summary>Negative once the time has passed.</summary>
    public int GetSecondsToRefresh() =>
        (int)Math.Clamp((m_InstantCollectRefreshNext - ServerTime.UtcNow).TotalSeconds, int.MinValue, int.MaxValue);

    /// <summary>Resets the price once a day, also if the player collects again before the server has told the next date.</summary>
    public void TryRefreshStep()
    {
        if (m_InstantCollectRefreshNext > ServerTime.UtcNow) return;
        m_InstantCollectStep = 0;
        m_InstantCollectRefreshNext = Helper.ParseGameTimer(GameData.Instance.Global.QuestsDailyResetTimerId, ServerTime.UtcNow);
    }
}
