namespace Tyrmoria.Game;

/// <summary>The list of all dungeons, and the number of attempts that the player has left today.</summary>
[ScreenName(Screen)]
public sealed partial class EndlessDungeonsListDialog : BaseDialog
{
    public const string Screen = "EndlessDungeonsList";

    [FromLayout] Widget m_View = null!;
    [FromLayout] EndlessDungeonItem[] m_DungeonItems = null!;
    [FromLayout] Countdown m_AttemptsText = null!;
    [FromLayout] Countdown m_NextDay = null!;
    [FromLayout] PriceButton m_BuyAttemptButton = null!;

    static DungeonsManager Dungeons => DungeonsManager.Instance;

    /// <param name="what">null, or the <see cref="DungeonData"/> of a dungeon that is opened as well if it is available</param>
    protected internal override void Open(object? what)
    {
        Show();
        if (what is DungeonData dungeon && Dungeons.GetDungeonById(dungeon.Id) is { } info && info.IsAvailable())
            UIManager.Instance?.GetDialog<EndlessDungeonDialog>()?.Show(info);
    }

    protected override void OnShow()
    {
        base.OnShow();
        if (Dungeons.IsInited)
        {
            Dungeons.TryRefreshDungeons();
            UpdateView();
            return;
        }
        // The dialog isn't locked while it loads, so that the player can leave.
        Waiting.Load(m_View);
        GameRequest.DungeonsGetInfo(reply =>
        {
            Dungeons.Init(reply);
            if (!IsShown()) return;
            Waiting.End();
            UpdateView();
        });
    }

    protected override void OnHide()
    {
        m_AttemptsText.Stop();
        m_NextDay.Stop();
        UINotificationsManager.Instance.MarkDungeonsShown();
        base.OnHide();
    }

    /// <summary>At the reset other dungeons open, and there are new attempts: everything is shown anew.</summary>
    void UpdateView()
    {
        for (int i = 0; i < m_DungeonItems.Length; i++) m_DungeonItems[i].SetInfo(Dungeons.GetDungeonByNumber(i), i, m_DungeonItems.Length);
        int attempts = Dungeons.GetAvailableAttempts();
        m_BuyAttemptButton.Object.SetActive(attempts <= 0);
        m_BuyAttemptButton.Show(Cost.Gems(Dungeons.GetBuyAttemptsPrice()));
        m_AttemptsText.Show(Dungeons.NextRefreshTime, Dungeons.TryRefreshDungeons,
            left => attempts > 0 ? Localization.Format("attempts_amount", attempts)
                : Localization.Format("dungeons_attempts_refresh", UIHelper.TimeLeft(left)));
        ShowNextDay(Dungeons.NextRefreshTime);
    }

    /// <summary>Shows when the server's next day begins, because the dungeons open by it. In most time zones that isn't the player's midnight.</summary>
    void ShowNextDay(DateTime begin)
    {
        ((Widget)m_NextDay.Object).SetActive(begin.ToLocalTime().TimeOfDay > TimeSpan.Zero);
        m_NextDay.Show(begin, format: left => $"{EndlessDungeonItem.DayName(begin.DayOfWeek)}  ·  {Localization.Get("starts_in")} {UIHelper.TimeLeft(left)}");
    }

    [Listens(typeof(DungeonsManager), nameof(DungeonsManager.OnAttemptsAmountChanged))]
    protected internal override void Renew()
    {
        if (Dungeons.IsInited) UpdateView();
    }

    void OnClickBuyAttempt() => UIManager.Instance?.GetDialog<DungeonsSpendCrystalsDialog>()?.ShowBuyAttempt();

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Dungeons);
}
