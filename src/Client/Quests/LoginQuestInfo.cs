namespace Tyrmoria.Client;

/// <summary>Where the player stands in the calendar of visits.</summary>
public sealed class LoginQuestInfo
{
    int m_Cycle, m_CurrentDayNum;

    public LoginQuestInfo(JsonObject told) => UpdateLoginQuestInfo(told);

    /// <summary>When the next day can be collected.</summary>
    public DateTime NextReward { get; private set; }

    public int GetCurrentCycle() => m_Cycle;
    public int GetCurrentDayNum() => m_CurrentDayNum;
    public LoginQuestData? GetCurrentData() => LoginQuestsDataStorage.Instance.GetDay(m_Cycle, m_CurrentDayNum);
    public bool IsAvailable() => GetCurrentData() is not null && NextReward <= ServerTime.UtcNow;

    /// <param name="told">the cycle, how many of its days are collected, and when the last one was</param>
    public void UpdateLoginQuestInfo(JsonObject told)
    {
        NextReward = Helper.ParseGameTimer(GameData.Instance.Global.QuestsDailyResetTimerId, told.GetTime("next_reward", ServerTime.UtcNow));
        (m_Cycle, m_CurrentDayNum) = LoginQuestsDataStorage.Instance.GetNextDay(told.GetInt("cycle"), told.GetInt("stage"));
    }
}
