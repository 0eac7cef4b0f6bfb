/*
 * Keeps the ticket counter and the price button of the Arena up to date. UpdateTickets runs when
 * the dialog draws the player, when the number of tickets changes and when its own countdown ends.
 * The button stays hidden until opponents have arrived; from then on only its price is rewritten.
 */
namespace Tyrmoria.Game;

/// <summary>What changes with time: tickets come back, and the price of new opponents falls again.</summary>
public sealed partial class CastleDialog
{
    [FromLayout] Counter m_PvpTicketsAmountText = null!;
    [FromLayout] Widget m_TicketsTimer = null!;
    [FromLayout] Countdown m_PvpTicketsRefreshTime = null!;

    static PvPData Rules => GameData.Instance.PvPData;

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnPvpTicketsAmountChanged))]
    void UpdateTickets()
    {
        bool isFull = Player.IsMaxPvpTicketsAmount();
        int tickets = Player.GetPvpTicketsAmount();
        string amount = UIHelper.FormatLongNumber(tickets);
        m_PvpTicketsAmountText.Text =
            $"{(tickets == 0 ? UIHelper.SetTextColor(amount, TextColors.Red, withOutline: true) : amount)}/{UIHelper.FormatLongNumber(Rules.PvpTicketsAmount)}";
        m_PvpTicketsAmountText.Plus = !isFull;
        m_TicketsTimer.SetActive(!isFull);
        // The countdown ends one generation time after the last refresh and then calls this method
        // again, which starts it for the next ticket. With all tickets there is nothing to wait
        // for, so it must be stopped.
        if (isFull) m_PvpTicketsRefreshTime.Stop();
        else m_PvpTicketsRefreshTime.Show(Player.PvpTicketLastRefreshTime.AddSeconds(Rules.TicketGenerateTime), UpdateTickets);
    }

    void OnClickRefreshTickets()
    {
        if (!Player.IsMaxPvpTicketsAmount()) UIManager.Instance?.GetDialog<CastleBuyTicketsDialog>()?.Show();
    }

    void ShowRefreshPrice()
    {
        m_MatchMakingRefresh.Object.SetActive(true);
        WriteRefreshPrice();
    }

    void WriteRefreshPrice()
    {
        int price = Arena.GetCurrentRefreshOpponentsPrice();
        m_MatchMakingRefresh.Show(Cost.Gems(price));
        m_MatchMakingRefresh.Style = price > 0 ? ButtonStyle.Pay : ButtonStyle.Plain;
    }
}
