namespace Tyrmoria.Client;

/// <summary>The arena's rating and its tickets, which come back with time.</summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnPvpTicketsAmountChanged;

    /// <summary>
    /// Raised with the new rating. A listener that knows the season's leagues calls <see cref="ReachArenaLeague"/> for those that are reached.
    /// </summary>
    public static event Action<int>? OnArenaRatingChanged;

    int m_PvpTicketsAmount;

    /// <summary>-1 before the first battle.</summary>
    public int PvpRank { get; private set; }

    /// <summary>The highest league that was ever reached.</summary>
    public int MaxPvpLeague { get; private set; }

    /// <summary>The time from which the returning tickets are counted.</summary>
    public DateTime PvpTicketLastRefreshTime { get; private set; }

    /// <summary>How often tickets were bought today.</summary>
    public int PvpTicketsRefreshStep { get; private set; }

    /// <summary>The start of the next day, for the price of tickets.</summary>
    public DateTime PvpTicketRefreshBuyTime { get; private set; }

    static PvPData Arena => GameData.Instance.PvPData;

    public bool IsPvPAvailable() => IsMissionCompleted(Arena.RequiredMission, MissionDifficulty.Normal);
    public bool IsQualified() => PvpRank > 0;

    public void SetPvpRankAmount(int amount)
    {
        PvpRank = amount;
        OnArenaRatingChanged.RaiseSafely(amount);
    }

    /// <summary>Takes over the rating after an attack on the player, or at the end of a season. A reply that doesn't contain it changes nothing.</summary>
    public void HearArenaStanding(JsonObject reply)
    {
        ReachArenaLeague(reply.GetInt("max_bracket_number", 0));
        if (reply.GetInt("pvp_rank", PvpRank) is var rating && rating != PvpRank) SetPvpRankAmount(rating);
    }

    public void ReachArenaLeague(int number) => MaxPvpLeague = Math.Max(MaxPvpLeague, number);

    public int GetPvpTicketsAmount() => Math.Min(m_PvpTicketsAmount + CalculatePvpTicketProduced(), Arena.PvpTicketsAmount);

    public bool IsMaxPvpTicketsAmount()
    {
        DumpPvpTicketsInfo();
        return GetPvpTicketsAmount() >= Arena.PvpTicketsAmount;
    }

    public int CalculatePvpTicketProduced() =>
        FormulaHelper.CalculateArenaTickets(m_PvpTicketsAmount, ServerTime.UtcNow - PvpTicketLastRefreshTime, Arena);

    /// <summary>Adds the tickets that have come back to the stored number.</summary>
    public void DumpPvpTicketsInfo() => (m_PvpTicketsAmount, PvpTicketLastRefreshTime) =
        FormulaHelper.CountArenaTickets(m_PvpTicketsAmount, PvpTicketLastRefreshTime, ServerTime.UtcNow, Arena);

    public void SpendPvpTicket()
    {
        DumpPvpTicketsInfo();
        if (m_PvpTicketsAmount <= 0)
        {
            Navigator.Tell("you_are_out_of_tickets");
            return;
        }
        m_PvpTicketsAmount--;
        OnPvpTicketsAmountChanged.RaiseSafely();
    }

    public void SetPvpTicketsAmount(int amount)
    {
        DumpPvpTicketsInfo();
        m_PvpTicketsAmount = amount;
        OnPvpTicketsAmountChanged.RaiseSafely();
    }

    public void SetPvpTicketsRefreshStep(int step) => PvpTicketsRefreshStep = step;

    public void TryResetPvpTicketsRefreshStep()
    {
        if (PvpTicketRefreshBuyTime > ServerTime.UtcNow) return;
        PvpTicketsRefreshStep = 0;
        PvpTicketRefreshBuyTime = Helper.ParseGameTimer(Arena.DailyResetTimerId);
    }

    void ReadArenaTickets(JsonObject tickets)
    {
        m_PvpTicketsAmount = tickets.GetInt("amount");
        PvpTicketLastRefreshTime = tickets.GetTime("timestamp");
        PvpTicketsRefreshStep = tickets.GetInt("purchases");
        PvpTicketRefreshBuyTime = Helper.ParseGameTimer(Arena.DailyResetTimerId, tickets.GetTime("purchases_timestamp"));
        TryResetPvpTicketsRefreshStep();
    }
}
