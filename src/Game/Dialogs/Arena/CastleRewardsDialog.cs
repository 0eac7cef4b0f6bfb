using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The road through the leagues, from the lowest division to the first place, with what each of them pays.</summary>
public sealed class CastleRewardsDialog : BaseDialog
{
    [FromLayout] Widget m_View = null!;
    [FromLayout] Widget m_Payments = null!;
    [FromLayout] Countdown m_DailyTimerText = null!;
    [FromLayout] Countdown m_SeasonTimerText = null!;
    [FromLayout] PlaceStrip m_BackgroundMap = null!;
    [FromLayout] RecyclingList m_ScrollView = null!;

    /// <summary>Opacity of the landscape. It is visible only between the cards, and must not distract from them.</summary>
    const float Haze = 0.4f;

    readonly List<LeagueInfoData> m_ProgressDatas = [];
    readonly Dictionary<int, JsonObject> m_LeadersInfo = [];

    static PlayerProfile Player => PlayerProfile.Instance;
    static PvpManager Arena => PvpManager.Instance;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_BackgroundMap.Alpha = Haze;
        m_ScrollView.Scrolled += () => m_BackgroundMap.Passed = m_ScrollView.ScrollPosition;
    }

    protected override void OnShow()
    {
        base.OnShow();
        // Otherwise the end of the last season would close the dialog while it waits for the next one.
        m_SeasonTimerText.Stop();
        Waiting.Load(m_View);
        ArenaSeason.Know(() => GameRequest.PvpGetPvpSeasonInfo(ShowSeason, error =>
        {
            if (!PvpManager.IsClosed(error)) return false;
            Waiting.End();
            m_View.SetActive(false);
            return true;
        }));
    }

    void ShowSeason(JsonObject reply)
    {
        if (!IsShown()) return;
        Waiting.End();
        LoadData(reply);
        m_View.SetActive(true);
        m_ScrollView.Show<LeagueInfoItem, LeagueInfoData>(m_ProgressDatas,
            (card, league) => card.InitCell(league, m_LeadersInfo.GetValueOrDefault(league.Position), WayTo(league)));
        int mine = m_ProgressDatas.FindLastIndex(league => Player.IsQualified() && league.RequiredMMR <= Player.PvpRank);
        m_ScrollView.JumpTo(Math.Max(0, mine), 0.5f, 0.5f);
        // Players without a league get no payments.
        m_Payments.SetActive(Player.IsQualified());
        ShowDailyTimer();
        m_SeasonTimerText.Show(Arena.CurrentSeasonEnd, Hide);
    }

    void ShowDailyTimer() => m_DailyTimerText.Show(Helper.ParseGameTimer(GameData.Instance.PvPData.DailyResetTimerId), ShowDailyTimer);

    /// <summary>All divisions from the lowest up, then those top places that a player holds, the first place last.</summary>
    void LoadData(JsonObject reply)
    {
        m_ProgressDatas.Clear();
        m_LeadersInfo.Clear();
        m_ProgressDatas.AddRange(Arena.BracketItems?.AsEnumerable().Reverse() ?? []);
        reply.ReadEach("leaders", leader => m_LeadersInfo[leader.GetInt("position")] = leader);
        foreach ((int position, JsonObject leader) in m_LeadersInfo.OrderByDescending(static held => held.Key))
            if (Arena.LeadersItems?.Find(place => place.Position == position) is { } place)
            {
                place.UpdateRequiredMMRForLeaderData(leader.GetInt("rating"));
                m_ProgressDatas.Add(place);
            }
    }

    LeagueWay WayTo(LeagueInfoData league)
    {
        int index = m_ProgressDatas.IndexOf(league);
        int from = league.RequiredMMR, to = index + 1 < m_ProgressDatas.Count ? m_ProgressDatas[index + 1].RequiredMMR : from;
        int best = Arena.GetBracketInfo(Player.MaxPvpLeague)?.RequiredMMR ?? 0, rating = Player.IsQualified() ? Player.PvpRank : -1;
        return new(ShareOf(rating), ShareOf(best), rating >= from && (rating < to || index == m_ProgressDatas.Count - 1) ? rating : null);

        float ShareOf(int reached) => reached < from ? 0 : reached >= to ? 1 : (reached - from) / (float)(to - from);
    }
}

/// <summary>The player's progress from one card to the next, as shares from 0 to 1: with the present rating, and with the best league so far.</summary>
/// <param name="Here">the player's rating if it lies between these two cards, else null</param>
readonly record struct LeagueWay(float Now, float Best, int? Here);
