namespace Tyrmoria.Game;

/// <summary>The gifts of the day.</summary>
public sealed class DealsView : BankView
{
    const float ScrollSeconds = 0.3f;

    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] RecyclingList m_ScrollView = null!;
    [FromLayout] EmptyNote m_EmptyText = null!;
    [FromLayout] Widget m_NextNews = null!;

    string? m_MaterialToShowId;

    static PlayerProfile Player => PlayerProfile.Instance;

    public override string Greeting => Player.FreeDailyDeals.Any() ? "shop_greeting_deals" : "shop_greeting_no_deals";

    /// <summary>When the list is shown next, it scrolls to the deal that contains this material.</summary>
    public void CacheMaterialToShow(string materialId) => m_MaterialToShowId = materialId;

    public override void UpdateView()
    {
        DealsData[] deals = [.. Player.FreeDailyDeals.OrderBy(static deal => deal.Order)];
        m_EmptyText.SetActive(deals.Length == 0);
        m_NextNews.SetActive(deals.Length > 0);
        if (deals.Length == 0) m_EmptyText.Text = TellWhenTheyCome();
        m_ScrollView.Show<DealsScrollItem, DealsData>(deals, static (cell, deal) => cell.InitCell(deal));
        // If there are only a few deals, the list is narrower and stands in the middle.
        m_ScrollView.Width = Math.Min(((Widget)m_ScrollView.Parent!).Size.X, m_ScrollView.StartOf(deals.Length) - m_ScrollView.Gap);
        m_TimerText.Show(Helper.ParseGameTimer(DealsCategory.Daily.TimerId), over: ShowNewDay);

        int index = Array.FindIndex(deals, deal => LootsDataStorage.Instance.GetById(deal.LootId)?.HasMaterial(m_MaterialToShowId) == true);
        m_MaterialToShowId = null;
        if (index < 0) return;
        float offset = index <= 1 ? 0 : index == deals.Length - 1 ? 1 : 0.5f;
        m_ScrollView.JumpTo(index, offset, offset, ScrollSeconds, Ease.InOutCubic);
    }

    /// <summary>Only a beginner sees an empty list. A new day alone brings nothing either, so the text names the mission after which the gifts begin.</summary>
    static string TellWhenTheyCome() => DealsDataStorage.Instance.Records
        .Where(static deal => deal.Category == DealsCategory.Daily && (deal.IgnoreCycle || deal.Cycle == Player.GetCurrentCycle(DealsCategory.Daily)))
        .Select(static deal => MissionsDataStorage.Instance.GetById(deal.m_MinMission)?.GetMissionNumber() + 1)
        .Where(static mission => mission > Player.LastMissionNumber).Min() is { } first
            ? Localization.Format("shop_gifts_after", first) : Localization.Get("shop_empty");

    void ShowNewDay()
    {
        UpdateView();
        Dialog.UpdateNotifications();
    }
}
