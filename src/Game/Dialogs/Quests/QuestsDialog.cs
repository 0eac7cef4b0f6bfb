using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The player's tasks and their rewards, one tab for each kind. It opens again on the tab last chosen.</summary>
public sealed class QuestsDialog : BaseDialog
{
    public enum TabType { Daily = 0, Main = 1, Weekly = 2, Monthly = 3, Login = 4 }

    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] QuestView[] m_Views = null!;
    [FromLayout] RedPoint m_NotifDaily = null!;
    [FromLayout] RedPoint m_NotifMain = null!;
    [FromLayout] RedPoint m_NotifWeekly = null!;
    [FromLayout] RedPoint m_NotifMonthly = null!;
    [FromLayout] RedPoint m_NotifLogin = null!;
    [FromLayout] LootboxItemDescPopup m_Popup = null!;

    int m_TabIndex;

    /// <summary>Where the quests come from; set before the dialog is shown.</summary>
    public IQuestBook? Book { get; set; }

    public void Show(TabType tab)
    {
        m_TabIndex = (int)tab;
        Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        UpdateView();
    }

    void OnClickTab(int index)
    {
        if (index == m_TabIndex) return;
        m_TabIndex = index;
        UpdateView();
    }

    public QuestView GetView(TabType tab) => m_Views[(int)tab];

    public void UpdateView()
    {
        for (int i = 0; i < m_Tabs.Length; i++)
        {
            m_Tabs[i].SetSelected(i == m_TabIndex);
            m_Views[i].Object.SetActive(i == m_TabIndex);
        }
        if (Book is null) return;
        m_Views[m_TabIndex].ShowView(Book, (TabType)m_TabIndex);
        UpdateNotification();
    }

    public void UpdateNotification()
    {
        Mark(m_NotifDaily, IsRewardWaiting(TabType.Daily));
        Mark(m_NotifMain, IsRewardWaiting(TabType.Main));
        Mark(m_NotifWeekly, IsRewardWaiting(TabType.Weekly));
        Mark(m_NotifMonthly, IsRewardWaiting(TabType.Monthly));
        Mark(m_NotifLogin, Book!.Calendar.Any(static day => day.IsToday));
    }

    bool IsRewardWaiting(TabType tab) => Book!.Quests(tab).Any(static quest => quest.State == QuestState.Ready);

    static void Mark(RedPoint point, bool isShown)
    {
        if (isShown) point.Show();
        else point.Hide();
    }

    public void ShowInfoPopup(ItemLook item, Widget beside) => m_Popup.Show(item, beside);

    void OnClickInfo() { }
}
