using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>
/// The Hall of Fame: the best players in the Arena, those with the most experience in this season, and the best guilds against each world boss.
/// </summary>
[ScreenName("Rating")]
public sealed class RatingDialog : BaseDialog
{
    public enum TabType { NotAvailable = -1, PvP = 0, Xp = 1, Boss = 2 }

    [FromLayout] DialogTab[] m_LeftTabs = null!;
    [FromLayout] Widget m_InfoTexts = null!;
    [FromLayout] Widget m_NeighboursHint = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] EmptyNote m_InfoText = null!;
    [FromLayout] Widget m_OwnPlace = null!;
    [FromLayout] RatingItem m_Own = null!;
    [FromLayout] SeasonSidePanel m_SeasonPanel = null!;
    [FromLayout] Widget m_TopTabsGroup = null!;
    [FromLayout] Chip[] m_TopTabs = null!;
    [FromLayout] RatingSidePanelView m_SideView = null!;

    TabType m_TabIndex;

    /// <summary>The boss whose guilds are listed; null before one is chosen.</summary>
    string? m_BossDataId;
    bool m_IsRecent;

    /// <summary>Number of the last request. The player may open another list before the reply arrives: only the last request's reply is shown.</summary>
    int m_Question;

    TabViews Tabs => field ??= new(m_LeftTabs, OnClickTab);

    public void Show(TabType tabType)
    {
        m_TabIndex = tabType;
        Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        if (m_TabIndex == TabType.NotAvailable) m_TabIndex = TabType.PvP;
        UpdateView();
    }

    void OnClickTab(int index)
    {
        if (index == (int)m_TabIndex) return;
        m_TabIndex = (TabType)index;
        UpdateView();
    }

    void UpdateView()
    {
        Tabs.Select((int)m_TabIndex);
        m_InfoTexts.SetActive(m_TabIndex == TabType.Xp);
        m_TopTabsGroup.SetActive(m_TabIndex == TabType.Boss);
        m_SideView.Object.SetActive(m_TabIndex == TabType.Boss);
        ClearView();
        int question = ++m_Question;
        if (m_TabIndex == TabType.Boss)
        {
            // Another list may still be loading. Its reply will be ignored, so its loading sign has to be removed here.
            Waiting.End();
            m_SideView.ShowView(m_BossDataId);
            OnClickTopTab(0);
            return;
        }
        Waiting.Load();
        ArenaSeason.Know(() =>
        {
            if (question != m_Question) return;
            if (m_TabIndex == TabType.Xp) GameRequest.XpRatingGetInfo(Answer, error => Fail(error, question));
            else GameRequest.PvpRatingGetInfo(Answer, error => Fail(error, question));
        });

        void Answer(JsonObject reply)
        {
            if (question == m_Question) ShowView(reply);
        }
    }

    /// <param name="index">0: the ranking of all time, 1: the ranking of the boss's last visit</param>
    void OnClickTopTab(int index)
    {
        m_IsRecent = index == 1;
        for (int i = 0; i < m_TopTabs.Length; i++) m_TopTabs[i].Selected = i == index;
        UpdateBossRatings();
    }

    public void OnBossChoose(string missionId)
    {
        m_BossDataId = missionId;
        m_SideView.ShowView(missionId);
        UpdateBossRatings();
    }

    void UpdateBossRatings()
    {
        ShowRows([], m_BossDataId is null ? "choose_boss" : "");
        if (m_BossDataId is not { } boss) return;
        int question = ++m_Question;
        Waiting.Load();
        GameRequest.GetWorldBossRatings(boss, !m_IsRecent, reply =>
        {
            if (question != m_Question) return;
            Waiting.End();
            ShowRows(RatingItemInfo.ReadLeaders(reply, TabType.Boss), "world_boss_unbeaten");
        }, error => Fail(error, question));
    }

    void ClearView()
    {
        m_SeasonPanel.Object.SetActive(false);
        m_OwnPlace.SetActive(false);
        ShowRows([], "");
    }

    /// <summary>
    /// If the server refuses the request, the list is shown as unavailable. A lost connection or session is left to the general error handling.
    /// </summary>
    bool Fail(Error error, int question)
    {
        if (error is not ServerError { m_ServerErrorCode: > 0 } || error.DisableBugReportButton()) return false;
        if (question != m_Question) return true;
        ClearView();
        ShowRows([], "ratings_unavailable");
        Waiting.End();
        return true;
    }

    void ShowView(JsonObject reply)
    {
        Waiting.End();
        if (!m_SeasonPanel.Show(m_TabIndex, reply, UpdateView))
        {
            ShowRows([], "next_season_hint");
            return;
        }
        ShowRows(RatingItemInfo.ReadLeaders(reply, m_TabIndex), "ratings_unavailable");
        if (reply["own"] is not JsonObject own) return;
        m_OwnPlace.SetActive(true);
        m_Own.SetInfo(new RatingItemInfo(own, m_TabIndex));
    }

    void ShowRows(List<RatingItemInfo> rows, string emptyTerm)
    {
        m_Scroller.Show<RatingItem, RatingItemInfo>(rows, static (row, info) => row.SetInfo(info));
        m_NeighboursHint.SetActive(rows.Exists(static row => row.IsNeighbour));
        m_InfoText.SetActive(rows.Count == 0 && emptyTerm.Length > 0);
        m_InfoText.Text = emptyTerm.Length > 0 ? Localization.Get(emptyTerm) : "";
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Ratings);

    protected override void OnHide()
    {
        base.OnHide();
        ClearView();
        m_Question++;
        m_TabIndex = TabType.PvP;
        m_BossDataId = null;
    }
}
