namespace Tyrmoria.Game;

/// <summary>The calendar: a gift for each day on which the player collects it, in cycles of thirty days.</summary>
public sealed class LoginQuestView : QuestView
{
    const float SecondsPerRow = 0.15f;

    [FromLayout] Widget m_Banner = null!;
    [FromLayout] Countdown m_Timer = null!;
    [FromLayout] Box m_Cycles = null!;
    [FromLayout] LayoutTemplate m_CycleItem = null!;
    [FromLayout] ScrollView m_ScrollRect = null!;
    [FromLayout] Box m_Content = null!;
    [FromLayout] LayoutTemplate m_LoginItem = null!;

    readonly List<LoginCycleItem> m_CycleItems = [];
    readonly List<LoginQuestItem> m_LoginScrollItems = [];

    static LoginQuestsDataStorage Calendar => LoginQuestsDataStorage.Instance;
    static LoginQuestInfo? Player => QuestsManager.Instance.LoginQuest;

    public override void ShowView() => InitScroll(Player?.GetCurrentCycle() ?? 0);

    public void InitScroll(int cycle)
    {
        QuestsManager.Instance.TryRefreshTimers();
        FillScroll(Calendar.GetCycleData(cycle) is null ? 0 : cycle);
        UpdateScroll();
    }

    public override void Renew()
    {
        QuestsManager.Instance.TryRefreshTimers();
        foreach (LoginQuestItem day in m_LoginScrollItems)
            if (day.Object.ActiveSelf) day.UpdateState();
        UpdateScroll();
    }

    /// <summary>While nothing can be collected, a countdown to the next day is shown.</summary>
    public void UpdateScroll()
    {
        bool isWaiting = QuestsManager.Instance.HasLoginRewards() && !QuestsManager.Instance.IsLoginRewardWaiting();
        m_Banner.SetActive(isWaiting);
        if (isWaiting) m_Timer.Show(QuestsManager.Instance.GetTimeToRefresh, ShowView);
        else m_Timer.Stop();
    }

    void FillScroll(int cycle)
    {
        foreach (int number in Calendar.m_CyclesData.Keys.Order().Skip(m_CycleItems.Count))
            m_CycleItems.Add(m_CycleItem.Create<LoginCycleItem>(m_Cycles).Of(number));
        foreach (LoginCycleItem item in m_CycleItems) item.Show(cycle);

        LoginQuestData[] days = [.. (Calendar.GetCycleData(cycle) ?? []).OrderBy(static day => day.Day)];
        while (m_LoginScrollItems.Count < days.Length) m_LoginScrollItems.Add(m_LoginItem.Create<LoginQuestItem>(m_Content));
        m_LoginScrollItems.Show(days, static (item, day) => item.SetInfo(day));
        AdjustScrollVertical(days.Length, cycle);
    }

    /// <summary>Scrolls the row with the day that was collected last to the top.</summary>
    void AdjustScrollVertical(int days, int cycle)
    {
        m_ScrollRect.LayoutNow();
        m_ScrollRect.ScrollPosition = 0;
        if (days == 0 || Player is not { } player || player.GetCurrentCycle() != cycle) return;
        int rows = (player.GetCurrentDayNum() - 2) / m_Content.Columns;
        if (rows > 0) m_ScrollRect.ScrollTo(rows * (((Widget)m_LoginScrollItems[0].Object).Size.Y + m_Content.Gap), rows * SecondsPerRow);
    }
}

/// <summary>The button for one cycle of the calendar, with the hero who is the gift of its last day.</summary>
public sealed class LoginCycleItem : BehaviourOn<Button>
{
    [FromLayout] Head m_Hero = null!;
    [FromLayout] Label m_HeroName = null!;
    [FromLayout] Label m_DaysText = null!;
    [FromLayout] Icon m_Checkmark = null!;

    int m_Cycle;

    LoginQuestData? Last => LoginQuestsDataStorage.Instance.GetDay(m_Cycle, Constants.LoginRewardsPerCycle);

    public LoginCycleItem Of(int cycle)
    {
        m_Cycle = cycle;
        UnitData? hero = UnitsDataStorage.Instance.GetById(MaterialsDataStorage.Instance.GetById(Last?.MaterialId)?.UnitId);
        m_Hero.Figure = hero?.TemplateName;
        m_Hero.SetActive(hero is not null);
        m_HeroName.Text = Localization.Get(hero?.Name ?? "");
        return this;
    }

    /// <param name="cycle">the cycle on the screen</param>
    public void Show(int cycle)
    {
        LoginQuestInfo? player = QuestsManager.Instance.LoginQuest;
        bool isCompleted = m_Cycle < player?.GetCurrentCycle();
        m_DaysText.Text = Last is { } last && player is not null ? Localization.Format("number_days", player.NumberOf(last)) : "";
        Home.Style = m_Cycle == cycle ? ButtonStyle.Plain : ButtonStyle.Quiet;
        Home.Alpha = isCompleted && m_Cycle != cycle ? 0.6f : 1;
        m_Checkmark.SetActive(isCompleted);
    }

    void OnClickItem() => Object.GetInParents<LoginQuestView>()?.InitScroll(m_Cycle);
}
