namespace Tyrmoria.Game;

/// <summary>A dungeon in the list, which looks like stairs: its landscape, its enemies, and the days on which it is open.</summary>
public sealed partial class EndlessDungeonItem : BehaviourOn<Box>
{
    const float StepHeight = 16;

    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] FigureView[] m_Dwellers = null!;
    [FromLayout] Label m_DungeonNameText = null!;
    [FromLayout] Icon m_DungeonIcon = null!;
    [FromLayout] Label m_Days = null!;
    [FromLayout] Widget m_Shadow = null!;
    [FromLayout] Icon m_LockIcon = null!;
    [FromLayout] RedPoint m_Notification = null!;

    DungeonInfo? m_Dungeon;

    /// <param name="step">from the top</param>
    public void SetInfo(DungeonInfo? info, int step, int steps)
    {
        m_Dungeon = info;
        Home.SetActive(info is not null);
        Home.Pad = new Padding(step * StepHeight, 0, (steps - 1 - step) * StepHeight, 0);
        if (info?.Data is { } data) UpdateView(info, data);
    }

    void UpdateView(DungeonInfo info, DungeonData data)
    {
        MissionData? mission = data.Levels.FirstOrDefault()?.GetMissionData();
        m_Ground.Place = ResourcesHelper.GetBattleBackground(mission?.Background ?? BattleBackgroundType.Default);
        string[] dwellers = [.. (mission?.GetLastStageSquads(MissionDifficulty.Normal) ?? [])
            .Select(static squad => UnitsDataStorage.Instance.GetById(squad.HeroId)?.TemplateName).OfType<string>().Distinct()];
        for (int i = 0; i < m_Dwellers.Length; i++) m_Dwellers[i].Shown = dwellers.ElementAtOrDefault(i);
        m_DungeonNameText.Text = Localization.Get(data.Name ?? "");
        m_DungeonIcon.Drawing = ResourcesHelper.GetSprite(data.GetIconPath());
        m_Days.Text = string.Join("  ·  ", data.AvailableDays.OrderBy(static day => ((int)day + 6) % 7).Select(DayName));
        bool isOpen = info.IsAvailable();
        m_Shadow.SetActive(!isOpen);
        m_LockIcon.SetActive(!isOpen);
        UpdateNotification();
    }

    /// <summary>The short name of a day; today's stands out.</summary>
    internal static string DayName(DayOfWeek day)
    {
        string name = Localization.Get($"weekday_{day.ToString().ToLowerInvariant()}");
        return day == ServerTime.UtcNow.DayOfWeek ? UIHelper.SetTextColor(name, TextColors.Yellow, withOutline: true) : name;
    }

    void UpdateNotification()
    {
        if (m_Dungeon?.IsAvailable() == true && DungeonsManager.Instance.GetAvailableAttempts() > 0) m_Notification.Show();
        else m_Notification.Hide();
    }

    [Listens(typeof(DungeonInfo), nameof(DungeonInfo.OnDungeonUnlocked))]
    void OnUnlocked(DungeonInfo dungeon)
    {
        if (dungeon == m_Dungeon && dungeon.Data is { } data) UpdateView(dungeon, data);
    }

    void OnClick()
    {
        if (m_Dungeon is not { } dungeon) return;
        if (dungeon.IsAvailable()) UIManager.Instance?.GetDialog<EndlessDungeonDialog>()?.Show(dungeon);
        else UIManager.Instance?.GetDialog<DungeonsSpendCrystalsDialog>()?.ShowUnlockDungeon(dungeon);
    }
}
