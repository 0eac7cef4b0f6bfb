using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>What one tab of the quests dialog shows.</summary>
public abstract class QuestView : Behaviour
{
    public abstract void ShowView(IQuestBook book, QuestsDialog.TabType tab);
}

/// <summary>Quests as rows: what can be claimed stands first, what was claimed last.</summary>
public class QuestListView : QuestView, IListDelegate
{
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] LayoutTemplate m_QuestItem = null!;
    [FromLayout] EmptyNote m_EmptyText = null!;

    readonly List<QuestModel> m_Data = [];
    IQuestBook m_Book = null!;

    public override void ShowView(IQuestBook book, QuestsDialog.TabType tab)
    {
        m_Book = book;
        m_Data.Clear();
        m_Data.AddRange(book.Quests(tab).OrderBy(static quest => quest.State switch { QuestState.Ready => 0, QuestState.InProgress => 1, _ => 2 }));
        m_EmptyText.SetActive(m_Data.Count == 0);
        m_Scroller.Delegate = this;
        m_Scroller.Reload();
    }

    int IListDelegate.GetNumberOfCells(RecyclingList list) => m_Data.Count;
    float IListDelegate.GetCellViewSize(RecyclingList list, int dataIndex) => m_QuestItem.Size.Y;

    ListCell IListDelegate.GetCellView(RecyclingList list, int dataIndex)
    {
        QuestItem row = list.Take<QuestItem>(m_QuestItem);
        row.SetInfo(m_Data[dataIndex], m_Book);
        return row;
    }
}

/// <summary>Daily quests, with the time until new ones come.</summary>
public sealed class DailyQuestView : QuestListView
{
    [FromLayout] Label m_Timer = null!;

    IQuestBook? m_Today;
    int m_Shown = -1;

    public override void ShowView(IQuestBook book, QuestsDialog.TabType tab)
    {
        m_Today = book;
        base.ShowView(book, tab);
        Update();
    }

    protected override void Update()
    {
        if (m_Today is null) return;
        int seconds = (int)m_Today.TimeToRefresh.TotalSeconds;
        if (seconds == m_Shown) return;
        m_Shown = seconds;
        m_Timer.Text = UIHelper.TimeFormatterHourMinSec(m_Today.TimeToRefresh);
    }
}
