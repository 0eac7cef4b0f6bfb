namespace Tyrmoria.Client;

/// <summary>How often the player has asked for other opponents today; each time costs more.</summary>
public sealed partial class PvpManager
{
    int m_OpponentsRefreshStep;
    DateTime m_OpponentsLastRefreshTime;

    static PvPData Rules => GameData.Instance.PvPData;

    public void UpdateRefreshOpponentStep(int curStep, DateTime timeStamp)
    {
        (m_OpponentsRefreshStep, m_OpponentsLastRefreshTime) = (Math.Clamp(curStep, 0, Math.Max(0, Rules.MatchmakingRefreshPrice.Length - 1)), timeStamp);
        TryResetRefreshOpponentsStep();
    }

    public DateTime OpponentsGetRefreshTime() => Helper.ParseGameTimer(Rules.DailyResetTimerId, m_OpponentsLastRefreshTime);

    public void TryResetRefreshOpponentsStep()
    {
        if (OpponentsGetRefreshTime() <= ServerTime.UtcNow) (m_OpponentsRefreshStep, m_OpponentsLastRefreshTime) = (0, ServerTime.UtcNow);
    }

    public int GetCurrentRefreshOpponentStep()
    {
        TryResetRefreshOpponentsStep();
        return m_OpponentsRefreshStep;
    }

    public int GetCurrentRefreshOpponentsPrice() => Rules.GetMatchmakingRefreshPrice(GetCurrentRefreshOpponentStep());
}
