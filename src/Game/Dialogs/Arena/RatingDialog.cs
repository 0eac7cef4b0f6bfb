using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The Hall of Fame: the best in the Arena, and those who were heard of most.</summary>
[ScreenName("Rating")]
public sealed class RatingDialog : BaseDialog
{
    public enum TabType { NotAvailable = -1, PvP = 0, Xp = 1 }

    [FromLayout] DialogTab[] m_LeftTabs = null!;
    [FromLayout] Widget m_InfoTexts = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] EmptyNote m_InfoText = null!;
    [FromLayout] SeasonSidePanel m_SeasonPanel = null!;

    TabType m_TabIndex;
    DialogWait m_Wait = null!;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Wait = new DialogWait(this);
    }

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
        for (int i = 0; i < m_LeftTabs.Length; i++) m_LeftTabs[i].SetSelected(i == (int)m_TabIndex);
        m_InfoTexts.SetActive(m_TabIndex == TabType.Xp);
        ClearView();
        m_Wait.Load();
        TabType tab = m_TabIndex;
        ArenaSeason.Know(() =>
        {
            if (tab == TabType.Xp) GameRequest.XpRatingGetInfo(Answer, Fail);
            else GameRequest.PvpRatingGetInfo(Answer, Fail);
        });

        // Somebody may have looked at another list meanwhile.
        void Answer(JsonObject reply)
        {
            if (IsShown() && tab == m_TabIndex) ShowView(reply);
        }
    }

    void ClearView()
    {
        m_SeasonPanel.Object.SetActive(false);
        ShowRows([], "");
    }

    /// <summary>A refusal means that there is no list now. A lost line or session is everybody's matter.</summary>
    bool Fail(Error error)
    {
        if (error is not ServerError { m_ServerErrorCode: > 0 } || error.DisableBugReportButton()) return false;
        ClearView();
        ShowRows([], "ratings_unavailable");
        m_Wait.End();
        return true;
    }

    void ShowView(JsonObject reply)
    {
        m_Wait.End();
        if (!m_SeasonPanel.Show(m_TabIndex, reply))
        {
            ShowRows([], "next_season_hint");
            return;
        }
        List<RatingItemInfo> rows = [];
        reply.ReadEach("leaders", told => rows.Add(new RatingItemInfo(told, m_TabIndex)));
        ShowRows([.. rows.OrderBy(static row => row.Rank < 0).ThenBy(static row => row.Rank)], "ratings_unavailable");
    }

    void ShowRows(List<RatingItemInfo> rows, string emptyTerm)
    {
        m_Scroller.Show<RatingItem, RatingItemInfo>(rows, static (row, info) => row.SetInfo(info));
        m_InfoText.SetActive(rows.Count == 0 && emptyTerm.Length > 0);
        m_InfoText.Text = emptyTerm.Length > 0 ? Localization.Get(emptyTerm) : "";
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Ratings);

    protected override void OnHide()
    {
        base.OnHide();
        ClearView();
        m_TabIndex = TabType.PvP;
    }
}
