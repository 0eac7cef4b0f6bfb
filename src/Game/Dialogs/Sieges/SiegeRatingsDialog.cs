/*
 * Shows the damage ratings of one besieged place in two tabs. Show stores the episode and selects
 * the guilds; SelectTab draws what SiegeRatings has cached and fetches a list only if it is
 * missing. The cache is emptied on closing, so the next opening asks the server again.
 */
namespace Tyrmoria.Game;

/// <summary>The damage that was done at a besieged place, by guild, and by member of the player's own guild.</summary>
public sealed class SiegeRatingsDialog : BaseDialog
{
    [FromLayout] DialogTab[] m_TopTabs = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] EmptyNote m_EmptyListPlaceholder = null!;

    SiegeRatings m_Ratings = null!;
    SiegeRatingTab m_ActiveTab;
    string m_EpisodeId = "";

    TabViews Tabs => field ??= new(m_TopTabs, OnClickTopTab);

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Ratings = new SiegeRatings(this);
    }

    public void Show(string episodeId)
    {
        Show();
        m_EpisodeId = episodeId;
        // Forced, because the dialog may still remember this tab from last time, and SelectTab
        // would then return without loading anything.
        SelectTab(SiegeRatingTab.Global, force: true);
    }

    public void SelectTab(SiegeRatingTab tab, bool force)
    {
        if (tab == m_ActiveTab && !force) return;
        m_ActiveTab = tab;
        Tabs.Select((int)tab);
        Redraw();
        if (m_Ratings[tab] is null) m_Ratings.Fetch(m_EpisodeId, tab, Redraw);
    }

    void Redraw()
    {
        List<SiegeRatingInfo>? rows = m_Ratings[m_ActiveTab];
        m_Scroller.Show<SiegeRatingItem, SiegeRatingInfo>(rows ?? [], (row, info) => row.SetInfo(info, rows!.IndexOf(info)));
        // A list that is still loading is null and shows no note; only a loaded, empty one does.
        m_EmptyListPlaceholder.SetActive(rows is { Count: 0 });
    }

    protected override void OnHide()
    {
        m_Ratings.Forget();
        base.OnHide();
    }

    void OnClickTopTab(int index) => SelectTab((SiegeRatingTab)index, force: false);
    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Siege);
}
