namespace Tyrmoria.Game;

/// <summary>What one tab of the quests dialog shows.</summary>
public abstract class QuestView : Behaviour
{
    public abstract void ShowView();

    /// <summary>Called when a quest has made progress while the tab is on the screen.</summary>
    public virtual void Refresh() { }

    /// <summary>Called when the player comes back to the dialog, or a new day has begun.</summary>
    public abstract void Renew();
}

/// <summary>A list of quests. Those that can be claimed come first, those that were claimed come last.</summary>
public class QuestListView : QuestView
{
    [FromLayout] protected QuestsDialog.TabType m_Tab;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] EmptyNote m_EmptyText = null!;

    QuestInfo[] m_Quests = [];

    /// <summary>
    /// Keeps the order of the rows after all rewards were claimed at once, until the player goes on. Otherwise a "Go"
    /// button could move to the place that was pressed, and a second press there would lead elsewhere.
    /// </summary>
    public bool StaysInOrder { get; set; }

    static QuestsManager Quests => QuestsManager.Instance;

    public override void ShowView()
    {
        StaysInOrder = false;
        if (Quests.TryRefreshTimers()) Navigator.Tell("quests_by_letter");
        m_Quests = [.. Of(m_Tab).Quests.Where(static quest => quest.IsOpened() && IsPossible(quest.Data)).Order()];
        Fill(0);
    }

    /// <summary>
    /// The next reward moves up to the place of the claimed one. If there is none, the claimed quest stays there.
    /// Otherwise a "Go" button would move up, and the player's next press would lead elsewhere.
    /// </summary>
    public void ShowClaimed(QuestInfo claimed)
    {
        int place = Array.IndexOf(m_Quests, claimed);
        float share = m_Scroller.Share;
        ShowView();
        if (place < 0 || place >= m_Quests.Length) return;
        if (!m_Quests[place].IsReady())
        {
            List<QuestInfo> others = [.. m_Quests.Where(quest => quest != claimed)];
            others.Insert(place, claimed);
            m_Quests = [.. others];
        }
        Fill(share);
        if (m_Quests[place] != claimed) m_Scroller.CloseGap(place);
    }

    void Fill(float share)
    {
        m_EmptyText.SetActive(m_Quests.Length == 0);
        m_Scroller.Show<QuestItem, QuestInfo>(m_Quests, static (row, quest) => row.SetInfo(quest), share);
    }

    public override void Refresh() => m_Scroller.RefreshCells();

    public override void Renew()
    {
        if (StaysInOrder) Refresh();
        else m_Scroller.StayFor(ShowView);
    }

    public static QuestsSystem Of(QuestsDialog.TabType tab) => tab switch
    {
        QuestsDialog.TabType.Daily => Quests.DailyQuestsSystem,
        QuestsDialog.TabType.Weekly => Quests.WeeklyQuestsSystem,
        QuestsDialog.TabType.Monthly => Quests.MonthlyQuestsSystem,
        _ => Quests.MainQuestsSystem,
    };

    /// <summary>The quest to join a guild is hidden until guilds are available.</summary>
    static bool IsPossible(QuestData quest) => quest is not MainQuestData { Goal: QuestGoalMain.JoinGuild } || PlayerProfile.Instance.IsGuildAvailable();
}

/// <summary>Quests of a day, a week or a month, with the time until they begin anew.</summary>
public sealed class TimedQuestView : QuestListView
{
    [FromLayout] Countdown m_Timer = null!;

    public override void ShowView()
    {
        base.ShowView();
        m_Timer.Show(Of(m_Tab).RefreshTime, ShowView);
    }
}
