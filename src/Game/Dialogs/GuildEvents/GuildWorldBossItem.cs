namespace Tyrmoria.Game;

/// <summary>A sector of the map with its world boss, or with the time until one comes.</summary>
public sealed class GuildWorldBossItem : Behaviour
{
    /// <summary>
    /// Added to the countdown, because the server's clock may be a little behind the estimate of it here.
    /// A request at the exact time would miss the new boss, and the next one would follow days later.
    /// </summary>
    static readonly TimeSpan s_Grace = TimeSpan.FromSeconds(1);

    [FromLayout] Label m_SectorName = null!;
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] Widget m_NotActive = null!;
    [FromLayout] FigureView m_BossIcon = null!;
    [FromLayout] Widget m_Active = null!;
    [FromLayout] Label m_BossName = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Label m_HealthText = null!;
    [FromLayout] CustomProgress m_HealthBar = null!;
    [FromLayout] Label m_TimerTitle = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] RedPoint m_Notification = null!;

    /// <summary>null while there is no boss.</summary>
    public WorldBossMissionInfo? BossInfo { get; private set; }
    public SectorData SectorData { get; private set; } = null!;

    public void SetInfo(SectorData sector, WorldBossMissionInfo? boss)
    {
        (SectorData, BossInfo) = (sector, boss);
        m_SectorName.Text = Localization.Get(sector.Name ?? "");
        m_Ground.Place = ResourcesHelper.GetBattleBackground(boss?.Data?.Background ?? sector.GetStartMission()?.Background ?? BattleBackgroundType.Default);
        m_NotActive.SetActive(boss is null);
        m_Active.SetActive(boss is not null);
        m_BossIcon.SetActive(boss is not null);
        if (boss is not null) ShowBoss(boss);
        m_Notification.Object.SetActive(boss?.IsAvailable() == true && boss.GetFreeAttemptsLeft() > 0);
        m_TimerTitle.Text = Localization.Get(boss is null ? "world_boss_returns" : "world_boss_leaves");
        m_TimerText.Show((boss?.MissionEndTime ?? Helper.ParseGameTimer(sector.BossTimerId!)) + s_Grace,
            () => Object.GetInParents<WorldBossListView>()?.UpdateView());
    }

    void ShowBoss(WorldBossMissionInfo boss)
    {
        m_BossIcon.Shown = BossLook.FigureOf(boss.Data!);
        m_BossIcon.Figure?.Mirrored = true;
        m_BossName.Text = Localization.Get(boss.Data!.Name ?? "");
        m_LevelText.Text = Localization.Format("current_world_boss_level", boss.CurrentBossLevel.ToString(System.Globalization.CultureInfo.InvariantCulture));
        m_HealthText.Text = Localization.Format("world_boss_hp", BossLook.HealthLeft(boss.Progress));
        m_HealthBar.SetProgress(100 - boss.Progress, 100, showText: false);
    }

    void OnClickItem()
    {
        if (BossInfo is { } boss) UIManager.Instance?.GetDialog<WorldBossMissionDialog>()?.Show(boss);
        else Navigator.Tell("world_boss_not_here");
    }
}
