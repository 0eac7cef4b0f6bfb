namespace Tyrmoria.Game;

/// <summary>What a guild does together, one tab each.</summary>
public enum GuildEvents { scout = 0, world_boss = 1, map_control = 2 }

/// <summary>One tab of <see cref="GuildEventsDialog"/>.</summary>
public abstract class GuildEventTabGroup : BehaviourOn<Widget>
{
    protected static PlayerProfile Player => PlayerProfile.Instance;

    protected GuildEventsDialog Dialog => Object.GetInParents<GuildEventsDialog>()!;

    /// <summary>Called when the player has chosen the tab.</summary>
    public abstract void UpdateView();

    /// <inheritdoc cref="BaseDialog.Renew"/>
    public virtual void Renew() => AskAgain();

    /// <inheritdoc cref="BaseDialog.AskAgain"/>
    public virtual void AskAgain() { }

    public virtual void OnDialogHide() { }
}

/// <summary>Everything that a guild does together on the map.</summary>
[ScreenName(Screen)]
public sealed class GuildEventsDialog : BaseDialog
{
    public const string Screen = "GuildEvents";

    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] GuildEventTabGroup[] m_TabViews = null!;
    [FromLayout] TimedRedPoint m_ScoutNotification = null!;
    [FromLayout] TimedRedPoint m_BossNotification = null!;

    TabViews Tabs => field ??= new(m_Tabs, m_TabViews, SelectTab);

    /// <param name="what">the tab</param>
    protected internal override void Open(object? what) => Show(what as GuildEvents? ?? GuildEvents.world_boss);

    public void Show(GuildEvents eventType)
    {
        Show();
        SelectTab((int)eventType);
        SetNotification();
    }

    public void SelectTab(int tabIndex)
    {
        if (Tabs.Select(tabIndex)) m_TabViews[tabIndex].UpdateView();
    }

    protected internal override void Renew()
    {
        SetNotification();
        if (Tabs.Selected >= 0) m_TabViews[Tabs.Selected].Renew();
    }

    protected internal override void AskAgain()
    {
        if (Tabs.Selected >= 0) m_TabViews[Tabs.Selected].AskAgain();
    }

    /// <summary>How long something can still be done for the guild without paying; zero or less if there is nothing to do.</summary>
    public static TimeSpan GetExpiredTimer() =>
        HelpTimer > WorldBossesManager.Instance.GetBossExpiredTimer() ? HelpTimer : WorldBossesManager.Instance.GetBossExpiredTimer();

    static TimeSpan HelpTimer => ScoutManager.Instance.IsScoutHelpAvailable() ? ScoutManager.Instance.GetHelpExpiredTimer() : TimeSpan.Zero;

    /// <summary>The tab to open first: the world bosses, unless only a request for help is open.</summary>
    public static GuildEvents MostUrgent =>
        HelpTimer > TimeSpan.Zero && WorldBossesManager.Instance.GetBossExpiredTimer() <= TimeSpan.Zero ? GuildEvents.scout : GuildEvents.world_boss;

    public void SetNotification()
    {
        m_ScoutNotification.Show(HelpTimer);
        m_BossNotification.Show(WorldBossesManager.Instance.GetBossExpiredTimer());
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Castle);

    protected override void OnHide()
    {
        base.OnHide();
        foreach (GuildEventTabGroup view in m_TabViews) view.OnDialogHide();
        Tabs.Select(-1);
    }
}
