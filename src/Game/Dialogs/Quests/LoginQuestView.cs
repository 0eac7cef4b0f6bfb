using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A reward for each day of play, as a calendar.</summary>
public sealed class LoginQuestView : QuestView
{
    [FromLayout] ScrollView m_ScrollRect = null!;
    [FromLayout] Box m_Content = null!;
    [FromLayout] LayoutTemplate m_LoginItem = null!;

    readonly List<LoginQuestItem> m_LoginScrollItems = [];

    public override void ShowView(IQuestBook book, QuestsDialog.TabType tab)
    {
        for (int i = 0; i < book.Calendar.Count; i++) GetOrCreateScrollItem(i).SetInfo(book.Calendar[i], book);
        for (int i = book.Calendar.Count; i < m_LoginScrollItems.Count; i++) m_LoginScrollItems[i].Object.SetActive(false);
        m_ScrollRect.LayoutNow();
        int today = book.Calendar.ToList().FindIndex(static day => !day.IsCollected);
        m_ScrollRect.ScrollPosition = today < 0 ? 0 : Math.Max(0, today / m_Content.Columns - 1) * ((Widget)m_LoginScrollItems[0].Object).Size.Y;
    }

    LoginQuestItem GetOrCreateScrollItem(int index)
    {
        while (m_LoginScrollItems.Count <= index) m_LoginScrollItems.Add(m_LoginItem.Create<LoginQuestItem>(m_Content));
        m_LoginScrollItems[index].Object.SetActive(true);
        return m_LoginScrollItems[index];
    }
}

/// <summary>One day of the calendar.</summary>
public sealed class LoginQuestItem : Behaviour
{
    [FromLayout] Card m_Frame = null!;
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Icon m_Checkmark = null!;
    [FromLayout] Label m_DayText = null!;
    [FromLayout] Widget m_NewHeroIcon = null!;
    [FromLayout] Button m_BtnCollect = null!;

    IQuestBook? m_Book;
    LoginDayModel? m_Data;

    public void SetInfo(LoginDayModel day, IQuestBook book)
    {
        (m_Data, m_Book) = (day, book);
        m_Frame.Look = day.IsCollected ? CardLook.Done : day.IsToday ? CardLook.Ready : CardLook.Plain;
        m_DayText.Text = Localization.Format("day", day.Day);
        m_DayText.SetActive(!day.IsToday);
        m_ItemCell.Show(day.Reward, withShadow: day.IsCollected);
        m_Checkmark.SetActive(day.IsCollected);
        m_NewHeroIcon.SetActive(day.IsNewHero);
        m_BtnCollect.SetActive(day.IsToday);
    }

    void OnClick() => Object.GetInParents<QuestsDialog>()?.ShowInfoPopup(m_Data!.Reward, (Widget)m_ItemCell.Object);
    void OnClickCollect() => m_Book?.Collect(m_Data!);
}
