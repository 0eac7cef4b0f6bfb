using System.Text.Json.Nodes;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A past fight: against whom, how it ended, and what can still be done about it.</summary>
sealed class PvpHistoryScrollItem : ListCell
{
    [FromLayout] Widget m_Divider = null!;
    [FromLayout] PvpAvatarItem m_PvpBorders = null!;
    [FromLayout] Label m_OpponentName = null!;
    [FromLayout] Label m_TimeText = null!;
    [FromLayout] Icon m_TypeImage = null!;
    [FromLayout] Label m_ResultText = null!;
    [FromLayout] Label m_RatingBonusText = null!;
    [FromLayout] Button m_RevengeButton = null!;

    PastBattle m_Fight = null!;

    static CastleHistoryDialog Dialog => UIManager.Instance!.GetDialog<CastleHistoryDialog>()!;

    public void RefreshView(PastBattle fight)
    {
        m_Fight = fight;
        m_Divider.SetActive(fight.BeginsSeason);
        m_PvpBorders.Show(fight.Avatar, 0, fight.OpponentRating);
        m_OpponentName.Text = fight.OpponentName;
        m_TimeText.Text = fight.Time.ToLocalTime().ToString("g", Localization.Habits);
        m_TypeImage.Drawing = fight.IsAttack ? "i_power" : "i_shield";
        (m_ResultText.Text, m_ResultText.Tone) = fight.IsWon ? (Localization.Get("won"), "green") : (Localization.Get("lost"), "red");
        (m_RatingBonusText.Text, m_RatingBonusText.Tone) = (fight.Change, m_ResultText.Tone);
        m_RevengeButton.SetActive(fight.AllowsRevenge);
        m_RevengeButton.Style = fight.IsRevenged ? ButtonStyle.Asleep : ButtonStyle.Go;
    }

    void OnClickStatistics()
    {
        DialogWait wait = Dialog.Waiting;
        wait.Hold();
        GameRequest.PvpGetHistoryDetails(m_Fight.Id, reply =>
        {
            if (reply.Get<JsonObject>("battle") is not { } told || BattleStatistics.Read(told) is not { } statistics || !statistics.InOrderOfPlay.Any())
            {
                wait.End("statistics_unavailable");
                return;
            }
            wait.End();
            if (!m_Fight.IsAttack) statistics.SwapValues();
            UIManager.Instance!.GetDialog<StatisticsDialog>()?.Show(statistics, showPower: true);
        }, error => error.m_ServerErrorCode switch
        {
            ErrorCode.UnknownFight or ErrorCode.NobodyWatched => wait.End("statistics_unavailable"),
            ErrorCode.FightOfOtherVersion => wait.End("wrong_game_version"),
            _ => false,
        });
    }

    void OnClickRevenge()
    {
        PastBattle fight = m_Fight;
        if (fight.IsRevenged)
        {
            Navigator.Tell("pvp_revenge_completed");
            return;
        }
        DialogWait wait = Dialog.Waiting;
        wait.Hold();
        GameRequest.GetRevengePvpOpponentInfo(fight.Id, reply =>
        {
            wait.End();
            UIManager.Instance!.GetDialog<PvpOpponentInfoDialog>()?.Show(new PvpOpponentInfo(reply.Needed("opponent")), isFriendPvp: false, fight.Id);
        }, error =>
        {
            if (error.m_ServerErrorCode == ErrorCode.AlreadyRevenged)
            {
                fight.IsRevenged = true;
                if (m_Fight == fight) RefreshView(fight);
                return wait.End("pvp_revenge_completed");
            }
            if (error.m_ServerErrorCode == ErrorCode.PlayerOfNewerVersion) return wait.End("player_has_newer_game_version");
            return (PvpManager.IsClosed(error) || error.m_ServerErrorCode is ErrorCode.AttackerGone or ErrorCode.NobodyWatched)
                && wait.End("pvp_is_not_available");
        });
    }
}
