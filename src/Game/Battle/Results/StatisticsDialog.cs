using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How much damage each unit has dealt and taken, and how much it has healed, for each stage; both sides beside each other.</summary>
sealed class StatisticsDialog : BaseDialog
{
    [FromLayout] Label m_PlayerPowerText = null!;
    [FromLayout] Label m_EnemyPowerText = null!;
    [FromLayout] StatisticsTab[] m_TabsTypes = null!;
    [FromLayout] Chip[] m_TabsStages = null!;
    [FromLayout] RecyclingList m_PlayerArmy = null!;
    [FromLayout] RecyclingList m_EnemyArmy = null!;

    StageStatistics[] m_Stages = [];
    StageStatistics? m_ActiveStageStatistics;
    BattleStatisticsGroup m_Group;

    TabViews Tabs => field ??= new(m_TabsTypes, OnGroupChoose);

    public void Show(Contexts? contexts)
    {
        if (contexts is { gameState: { hasStatistics: true, statistics.Value: { } statistics } })
            Show(statistics, contexts.meta.missionConfig.value.Mode() is BattleMode.Pvp or BattleMode.FriendPvP);
    }

    public void Show(BattleStatistics statistics, bool showPower)
    {
        m_Stages = [.. statistics.InOrderOfPlay];
        m_PlayerPowerText.Text = showPower ? Power(statistics.PlayerStartPower) : "";
        m_EnemyPowerText.Text = showPower ? Power(statistics.EnemyStartPower) : "";
        for (int i = 0; i < m_TabsStages.Length; i++)
        {
            m_TabsStages[i].SetActive(m_Stages.Length > 1 && i < m_Stages.Length);
            if (i < m_Stages.Length) m_TabsStages[i].Text = Localization.Format("stage_number_text", m_Stages[i].m_StageNumber);
        }
        Show();
        // Begins with the last stage, which the player remembers best.
        OnStageChoose(m_Stages.Length - 1);
        OnGroupChoose(0);
    }

    static string Power(double power) => Localization.Format("unit_info_power", UIHelper.FormatPower(power));

    void OnStageChoose(int number)
    {
        for (int i = 0; i < m_TabsStages.Length; i++) m_TabsStages[i].Selected = i == number;
        m_ActiveStageStatistics = m_Stages.ElementAtOrDefault(number);
        Redraw();
    }

    void OnGroupChoose(int number)
    {
        Tabs.Select(number);
        m_Group = m_TabsTypes[number].Group;
        Redraw();
    }

    void Redraw()
    {
        Redraw(m_PlayerArmy, m_ActiveStageStatistics?.PlayerSquads ?? []);
        Redraw(m_EnemyArmy, m_ActiveStageStatistics?.EnemySquads ?? []);
    }

    /// <summary>The bars of each side are relative to its own highest value: beside a boss, all others would look idle.</summary>
    void Redraw(RecyclingList list, IEnumerable<SquadStatistics> squads)
    {
        UnitStatistics[] units = [.. squads.OrderByDescending(squad => All(squad).Sum(ValueOf)).SelectMany(All)];
        double most = units.Select(ValueOf).DefaultIfEmpty().Max();
        double total = m_Group == BattleStatisticsGroup.DamageApply ? units.Sum(ValueOf) : 0;
        list.Show<UnitStatisticsItem, UnitStatistics>(units,
            (row, unit) => row.SetUnit(unit, ValueOf(unit), most, m_Group == BattleStatisticsGroup.DamageApply ? total : null));
    }

    static IEnumerable<UnitStatistics> All(SquadStatistics squad) =>
        squad.SummonedUnits is null ? [squad.Hero] : squad.SummonedUnits.Values.Prepend(squad.Hero);

    double ValueOf(UnitStatistics unit) => m_Group switch
    {
        BattleStatisticsGroup.DamageApply => unit.GetDamageApplied(),
        BattleStatisticsGroup.HealApply => unit.GetHealApplied(),
        _ => unit.GetDamageReceived(),
    };
}

enum BattleStatisticsGroup { DamageReceive = 0, DamageApply = 1, HealApply = 2 }

/// <summary>A tab that shows one kind of value, which its layout names.</summary>
sealed class StatisticsTab : DialogTab
{
    [FromLayout] BattleStatisticsGroup m_Group;

    public BattleStatisticsGroup Group => m_Group;
}

/// <summary>A row with one value of a fighter, or of all summoned units of one kind together.</summary>
sealed class UnitStatisticsItem : ListCell
{
    [FromLayout] BaseUnitPortrait m_UnitPortrait = null!;
    [FromLayout] Label m_UnitName = null!;
    [FromLayout] CustomProgress m_ProgressBar = null!;

    /// <param name="total">total of the whole side, for the unit's share; null if no share is shown</param>
    public void SetUnit(UnitStatistics unit, double value, double most, double? total)
    {
        UnitData? data = UnitsDataStorage.Instance.GetById(unit.ReferenceId);
        m_UnitPortrait.SetupWithStatistics(unit);
        string name = Localization.Get(data?.Name ?? "");
        if (unit.Amount > 1) name = $"{name} ×{UIHelper.FormatLongNumber(unit.Amount)}";
        if (total is { } all) name = string.Create(Localization.Habits, $"{name} ({(all > 0 ? value / all : 0):0.#%})");
        m_UnitName.Text = name;
        m_ProgressBar.SetProgress(Math.Round(value), Math.Max(1, most), showText: true);
        m_ProgressBar.SetValueText(UIHelper.FormatLongNumber((long)Math.Round(value)));
    }
}
