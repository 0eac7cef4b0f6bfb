/*
 * Leads the player from the opened dialog to a list of opponents. LookAround draws what is known
 * locally and loads the season, LookForOpponents checks it and asks the server, and
 * RefreshOpponents stores and shows the reply; FindOthers joins that path with a paid request.
 * Leave is the common way out when the Arena turns out to be closed. The flag m_IsInSeason is set
 * only by a reply with opponents, and tells Update and Renew whether there is a running season to
 * watch.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The Arena: the player's standing, defence and opponents.</summary>
[ScreenName(Screen)]
public sealed partial class CastleDialog : BaseDialog
{
    public const string Screen = "Arena";

    [FromLayout] StandingArmy m_CastleUnits = null!;
    [FromLayout] PvpOpponentView[] m_Opponents = null!;
    [FromLayout] Widget m_OpponentList = null!;
    [FromLayout] PowerLabel m_MyPower = null!;
    [FromLayout] Label m_AttackPower = null!;
    [FromLayout] Label m_MyName = null!;
    [FromLayout] Label m_MyRankValue = null!;
    [FromLayout] Label m_MyLeagueName = null!;
    [FromLayout] Widget m_RankGroup = null!;
    [FromLayout] Widget m_QualifyText = null!;
    [FromLayout] CustomProgress m_QualifyProgress = null!;
    [FromLayout] PvpAvatarItem m_AvatarBorders = null!;
    [FromLayout] Countdown m_SeasonTime = null!;
    [FromLayout] PriceButton m_MatchMakingRefresh = null!;
    [FromLayout] RedPoint m_DefenseTeamRedPoint = null!;

    /// <summary>True while the opponents of the running season are shown, until its end is noticed.</summary>
    bool m_IsInSeason;

    static PlayerProfile Player => PlayerProfile.Instance;
    static PvpManager Arena => PvpManager.Instance;

    protected override void OnShow()
    {
        base.OnShow();
        LookAround();
    }

    void LookAround()
    {
        // Cleared before loading, so that Update doesn't check the season and Renew doesn't write
        // a price until a new reply has come.
        m_IsInSeason = false;
        UpdateDefenseRedPoint();
        m_MatchMakingRefresh.Object.SetActive(false);
        UpdateDefenceTeam();
        // The progress of qualifying comes only with the opponents, so it starts at 0 and is drawn
        // again by RefreshOpponents.
        UpdatePlayerView(0);
        Waiting.Load(m_OpponentList);
        Arena.TryUpdateSeasonInfo(LookForOpponents, () => Leave(ArenaSeason.TellClosed));
    }

    void LookForOpponents()
    {
        // The season may arrive after the player has closed the dialog; then no opponents are
        // requested.
        if (!IsShown()) return;
        // The pause is checked first, because its notice can say when the next season starts. Any
        // other inactive state gets the general notice.
        if (Arena.IsPvpSeasonTimeout()) Leave(ArenaSeason.TellPause);
        else if (!Arena.IsSeasonActive()) Leave(ArenaSeason.TellClosed);
        else GameRequest.PvpGetOpponents(RefreshOpponents, error =>
        {
            // The season can end between the check above and the reply. Only that error is handled
            // here; false leaves any other to the caller.
            if (!PvpManager.IsClosed(error)) return false;
            Leave(ArenaSeason.TellPause);
            return true;
        });
    }

    void Leave(Action tell)
    {
        if (!IsShown()) return;
        Waiting.End();
        tell();
        Hide();
    }

    void RefreshOpponents(JsonObject reply)
    {
        Waiting.End();
        Player.SetPvpRankAmount(reply.GetInt("pvp_rank"));
        JsonObject refresh = reply.Needed("refresh");
        Arena.UpdateRefreshOpponentStep(refresh.GetInt("amount"), refresh.GetTime("timestamp"));
        // The rating and the refresh step are stored above even if the dialog has been closed
        // meanwhile; only the drawing is skipped. They must be stored first, because the price and
        // the standing below are read from them.
        if (!IsShown()) return;
        m_IsInSeason = true;
        ShowRefreshPrice();
        UpdatePlayerView(reply.GetDouble("qualify_progress", 0));

        List<PvpOpponentInfo> opponents = [];
        reply.ReadEach("opponents", told => opponents.Add(new PvpOpponentInfo(told)));
        m_Opponents.Show(opponents, static (view, opponent) => view.SetOpponentInfo(opponent));
    }

    void UpdatePlayerView(double qualifyProgress)
    {
        UpdateTickets();
        LeagueInfoData? league = Arena.GetPlayerLeague(Player.PvpRank);
        m_AvatarBorders.Show(Player.GetPlayerAvatarId(), Player.Level, Player.PvpRank);
        m_MyName.Text = Player.PlayerName ?? "";
        // Without a league, the text and the bar for qualifying take the place of the rank, so
        // exactly one of the two groups is visible.
        m_RankGroup.SetActive(league is not null);
        m_QualifyText.SetActive(league is null);
        m_QualifyProgress.Object.SetActive(league is null);
        m_QualifyProgress.SetProgress(qualifyProgress, 1, showText: false);
        m_MyLeagueName.Text = league?.Name ?? "";
        m_MyRankValue.Text = league is null ? "" : UIHelper.FormatLongNumber(Player.PvpRank);
        // No action is given for the end of the countdown, because Update notices the end of the
        // season.
        m_SeasonTime.Show(Arena.CurrentSeasonEnd);
    }

    void UpdateDefenceTeam()
    {
        // The cards and the first power belong to the defenders, the attack power to the default
        // army. A missing army counts as no squads and a power of 0.
        PlayerArmyInfo? army = Player.Defenders;
        m_CastleUnits.Show(army?.m_Squads ?? []);
        m_MyPower.Show(army?.GetPower() ?? 0);
        m_AttackPower.Text = Localization.Format("pvp_attack_power", UIHelper.FormatPower(Player.GetArmy(PlayerArmyType.Default)?.GetPower() ?? 0));
    }

    /// <summary>The player's squads may have become stronger, and on a new day the price of new opponents is low again.</summary>
    protected internal override void Renew()
    {
        UpdateDefenceTeam();
        UpdateTickets();
        if (m_IsInSeason) WriteRefreshPrice();
        foreach (PvpOpponentView view in m_Opponents) view.Renew();
    }

    void UpdateDefenseRedPoint()
    {
        if (UINotificationsManager.Instance.HasDefenseTacticsNotification()) m_DefenseTeamRedPoint.Show();
        else m_DefenseTeamRedPoint.Hide();
    }

    /// <summary>
    /// The price is passed as a function, so it is worked out when it is asked for. FindOthers
    /// reads it once more before the request.
    /// </summary>
    void OnClickRefresh() => SpendCrystalsDialog.Ask(static () => Cost.Gems(Arena.GetCurrentRefreshOpponentsPrice()),
        Localization.Get("btn_new_opponents"), FindOthers);

    /// <summary>The crystals are spent only when the server has found new opponents.</summary>
    void FindOthers()
    {
        // Read once and kept for the whole request: the amount checked here is the amount spent
        // later. After the reply it can't be read again, because RefreshOpponents stores the new
        // step, on which the next price depends.
        int price = Arena.GetCurrentRefreshOpponentsPrice();
        if (!Player.EnoughGems(price, redirectToShopOnFail: true)) return;
        Waiting.Hold(m_OpponentList);
        GameRequest.PvpRefreshOpponents(reply =>
        {
            if (reply.GetBool("opponents_refreshed", false))
            {
                Player.TrySpendGems(price);
                RefreshOpponents(reply);
                return;
            }
            // The server answered but found nobody new, so no crystals are spent and the opponents
            // aren't replaced.
            Waiting.End("pvp_opponents_refresh_error");
        }, error =>
        {
            if (!PvpManager.IsClosed(error)) return false;
            return Waiting.End("pvp_is_not_available");
        });
    }

    void OnClickTactics()
    {
        // If the player has never arranged a defence, it starts with the attacking squad, which has defended the player until now.
        if (!Player.HasDefence && Player.GetArmy(PlayerArmyType.Default) is { } squad)
            Player.GetArmy(PlayerArmyType.Defense)?.FillLike(squad);
        LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.tactics_notification, true);
        Battles.Begin(new DefenseTacticsMissionConfig());
    }

    void OnHistoryClick() => UIManager.Instance?.GetDialog<CastleHistoryDialog>()?.Show();
    void OnRewardClick() => UIManager.Instance?.GetDialog<CastleRewardsDialog>()?.Show();
    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Pvp);

    /// <summary>
    /// The season may end while the dialog is open. If the computer was asleep overnight, even the next one may have begun: then everything is loaded again.
    /// </summary>
    protected override void Update()
    {
        if (!m_IsInSeason || Arena.IsSeasonActive()) return;
        // Cleared first, so that the end of a season is acted on once and not again at the next
        // Update.
        m_IsInSeason = false;
        if (Arena.IsPvpSeasonTimeout()) Leave(ArenaSeason.TellPause);
        else LookAround();
    }

    protected override void OnHide()
    {
        base.OnHide();
        // A tutorial that is still active would otherwise go on after its dialog has gone.
        if (TutorialManager.Instance.IsActive()) TutorialManager.Instance.InterruptActiveGroup();
    }
}
