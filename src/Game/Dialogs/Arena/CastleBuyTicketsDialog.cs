namespace Tyrmoria.Game;

/// <summary>Refills all tickets for crystals. Each refill of a day costs more than the one before.</summary>
public sealed class CastleBuyTicketsDialog : BaseDialog
{
    [FromLayout] Label m_PvpTicketsAmount = null!;
    [FromLayout] PriceButton m_Buy = null!;
    [FromLayout] Widget m_PriceFalls = null!;
    [FromLayout] Countdown m_PriceRefreshTimerText = null!;

    static PlayerProfile Player => PlayerProfile.Instance;
    static PvpManager Arena => PvpManager.Instance;
    static PvPData Rules => GameData.Instance.PvPData;

    protected override void OnShow()
    {
        base.OnShow();
        UpdateView();
    }

    void UpdateView()
    {
        Player.TryResetPvpTicketsRefreshStep();
        int price = Rules.GetTicketsRefreshPrice(Player.PvpTicketsRefreshStep);
        m_Buy.Show(Cost.Gems(price));
        // The lowest price can't fall any further, so the time until it falls is hidden.
        m_PriceFalls.SetActive(price > Rules.GetTicketsRefreshPrice(0));
        m_PriceRefreshTimerText.Show(Player.PvpTicketRefreshBuyTime, UpdateView);
        UpdateTicketsAmount();
    }

    /// <summary>Tickets also come back by themselves while the dialog is open. When there are all of them, it closes.</summary>
    void UpdateTicketsAmount()
    {
        if (Player.IsMaxPvpTicketsAmount()) Hide();
        else m_PvpTicketsAmount.Text = $"{UIHelper.FormatLongNumber(Player.GetPvpTicketsAmount())}/{UIHelper.FormatLongNumber(Rules.PvpTicketsAmount)}";
    }

    protected override void Update() => UpdateTicketsAmount();

    void OnBuyTicketsClick()
    {
        if (!Arena.IsInited) Refuse(ArenaSeason.TellClosed);
        else if (!Arena.IsSeasonActive()) Refuse(ArenaSeason.TellPause);
        else if (Player.IsMaxPvpTicketsAmount()) Refuse(static () => Navigator.Tell("you_have_maximum_tickets"));
        else if (ArenaTickets.TryBuy()) Hide();
    }

    void Refuse(Action tell)
    {
        tell();
        Hide();
    }
}
