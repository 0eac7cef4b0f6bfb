namespace Tyrmoria.Client;

/// <summary>The player's position in the calendar of visits.</summary>
public sealed class LoginQuestInfo
{
    int m_Cycle, m_CurrentDayNum;

    /// <summary>How often the player's cycle has begun again. Only the last cycle is repeated.</summary>
    int m_Repeats;

    public LoginQuestInfo(JsonObject told) => UpdateLoginQuestInfo(told);

    /// <summary>When the next day can be collected.</summary>
    public DateTime NextReward { get; private set; }

    public int GetCurrentCycle() => m_Cycle;
    public int GetCurrentDayNum() => m_CurrentDayNum;
    public LoginQuestData? GetCurrentData() => LoginQuestsDataStorage.Instance.GetDay(m_Cycle, m_CurrentDayNum);
    public bool IsAvailable() => GetCurrentData() is not null && NextReward <= ServerTime.UtcNow;

    /// <summary>The number of the day as the player sees it: it goes on counting when the last cycle is repeated.</summary>
    public int NumberOf(LoginQuestData day) => day.Day + (day.Cycle + (day.Cycle == m_Cycle ? m_Repeats : 0)) * Constants.LoginRewardsPerCycle;

    /// <summary>A day that the player has collected comes again with the next round.</summary>
    public int NextNumberOf(LoginQuestData day) =>
        NumberOf(day) + ((day.Cycle, day.Day).CompareTo((m_Cycle, m_CurrentDayNum)) < 0 ? Constants.LoginRewardsPerCycle : 0);

    /// <param name="told">the cycle, how many of its days are collected, and when the last one was</param>
    public void UpdateLoginQuestInfo(JsonObject told)
    {
        NextReward = Helper.ParseGameTimer(GameData.Instance.Global.QuestsDailyResetTimerId, told.GetTime("next_reward", ServerTime.UtcNow));
        (int cycle, int stage) = (told.GetInt("cycle"), told.GetInt("stage"));
        (m_Cycle, m_CurrentDayNum) = LoginQuestsDataStorage.Instance.GetNextDay(cycle, stage);
        m_Repeats = told.GetInt("repeats", 0) + (m_Cycle == cycle && m_CurrentDayNum <= stage ? 1 : 0);
    }
}
