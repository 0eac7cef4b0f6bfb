using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The rankings for one world boss: the best guilds of all time, the best at its last visit, and the members of the player's own guild.</summary>
public enum WorldBossLeaders { Global = 0, Recent = 1, Guild = 2 }

/// <summary>Shows how far guilds have come against a world boss, and how much damage each member of the player's own guild has done at each level.</summary>
public sealed class WorldBossRatingsDialog : BaseDialog
{
    /// <summary>The damage that each member has done at one level.</summary>
    sealed record Stage(int Number, List<RatingItemInfo> Players);

    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] Widget m_BottomTabsGroup = null!;
    [FromLayout] Chip[] m_Stages = null!;
    [FromLayout] RecyclingList m_Scroll = null!;
    [FromLayout] EmptyNote m_Empty = null!;

    readonly Dictionary<WorldBossLeaders, List<RatingItemInfo>> m_Leaders = [];
    List<Stage>? m_LeadersInput;
    WorldBossMissionInfo m_Info = null!;
    WorldBossLeaders m_TabType;

    /// <summary>The chosen level among those that are shown; -1 before one is chosen.</summary>
    int m_StageNum;

    TabViews Tabs => field ??= new(m_Tabs, SelectTab);

    public void Show(WorldBossMissionInfo info)
    {
        (m_Info, m_StageNum) = (info, -1);
        Show();
        // The button that leads here asks who has done how much. The list of the player's own guild answers that.
        SetUp(WorldBossLeaders.Guild);
    }

    public void SelectTab(int index)
    {
        if (index != (int)m_TabType) SetUp((WorldBossLeaders)index);
    }

    void SetUp(WorldBossLeaders list)
    {
        m_TabType = list;
        Tabs.Select((int)list);
        m_BottomTabsGroup.SetActive(false);
        ShowRows(null);
        if (list == WorldBossLeaders.Guild) FetchMembers();
        else FetchGuilds(list);
    }

    void FetchGuilds(WorldBossLeaders list)
    {
        if (m_Leaders.TryGetValue(list, out List<RatingItemInfo>? known))
        {
            ShowRows(known);
            return;
        }
        Waiting.Hold();
        GameRequest.GetWorldBossRatings(m_Info.Data!.Id, list == WorldBossLeaders.Global, reply =>
        {
            Waiting.End();
            ShowRows(m_Leaders[list] = RatingItemInfo.ReadLeaders(reply, RatingDialog.TabType.Boss));
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.NoBossRatings) return false;
            Waiting.End("ratings_unavailable");
            Hide();
            return true;
        });
    }

    void FetchMembers()
    {
        if (m_LeadersInput is not null)
        {
            ShowStages();
            return;
        }
        Waiting.Hold();
        GameRequest.GetWorldBossGuildRating(m_Info.Id!, reply =>
        {
            Waiting.End();
            m_LeadersInput = [];
            reply.ReadEach("stages", told => m_LeadersInput.Add(new Stage(told.GetInt("stage"), RatingItemInfo.ReadShares(told))));
            ShowStages();
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.BossWithoutGuild) return false;
            Waiting.End();
            Helper.ClearGuildWithAlert();
            Hide();
            return true;
        });
    }

    /// <summary>The last levels, as many as there is room for; at first the highest is chosen.</summary>
    void ShowStages()
    {
        List<Stage> stages = m_LeadersInput!.Count > m_Stages.Length ? m_LeadersInput[^m_Stages.Length..] : m_LeadersInput;
        if (m_StageNum < 0) m_StageNum = stages.Count - 1;
        m_BottomTabsGroup.SetActive(stages.Count > 1);
        for (int i = 0; i < m_Stages.Length; i++)
        {
            m_Stages[i].SetActive(i < stages.Count);
            if (i >= stages.Count) continue;
            m_Stages[i].Text = Localization.Format("current_world_boss_level", stages[i].Number.ToString(CultureInfo.InvariantCulture));
            m_Stages[i].Selected = i == m_StageNum;
        }
        ShowRows(stages.ElementAtOrDefault(m_StageNum)?.Players ?? []);
    }

    void SelectStage(int index)
    {
        m_StageNum = index;
        ShowStages();
    }

    /// <param name="rows">null while the list is loading</param>
    void ShowRows(List<RatingItemInfo>? rows)
    {
        m_Scroll.Show<RatingItem, RatingItemInfo>(rows ?? [], static (row, info) => row.SetInfo(info));
        m_Empty.SetActive(rows is { Count: 0 });
    }

    protected override void OnHide()
    {
        m_Leaders.Clear();
        m_LeadersInput = null;
        base.OnHide();
    }
}
