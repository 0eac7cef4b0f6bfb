namespace Tyrmoria.Game;

/// <summary>The enemies in one stage of a mission, with marks on those who have fallen already.</summary>
public sealed class MissionStageItem : Behaviour
{
    /// <summary>Enemies of the same kind who are all alive or all dead.</summary>
    sealed class StageEnemy(SquadData squad, bool isDead)
    {
        public SquadData Squad => squad;
        public bool IsDead => isDead;
        public int Count;
        public float Power;
    }

    [FromLayout] Label m_StageText = null!;
    [FromLayout] StageEnemyScrollItem[] m_Enemies = null!;

    /// <param name="stageNum">counted from 0</param>
    /// <param name="stageHp">the enemies' health after earlier attempts; null if there were none</param>
    public void Show(IReadOnlyList<SquadData>? stage, int stageNum, StageHp? stageHp)
    {
        m_StageText.Text = Localization.Format("stage_number_text", stageNum + 1);
        StageEnemy[] enemies = [.. Gather(stage ?? [], stageHp).OrderByDescending(static enemy => enemy.IsDead).ThenByDescending(static enemy => enemy.Power)];
        m_Enemies.Show(enemies, static (view, enemy) => view.UpdateInfo(enemy.Squad, enemy.Count, enemy.IsDead));
    }

    static List<StageEnemy> Gather(IReadOnlyList<SquadData> stage, StageHp? stageHp)
    {
        List<StageEnemy> enemies = [];
        foreach (SquadData squad in stage)
        {
            if (UnitsDataStorage.Instance.GetById(squad.HeroId) is null) continue;
            bool isDead = stageHp is not null && !(stageHp.GetSquad(squad.SectorNum)?.Hero.Hp() > 0);
            StageEnemy? alike = enemies.Find(enemy => enemy.Squad.HeroId == squad.HeroId && enemy.IsDead == isDead);
            if (alike is null) enemies.Add(alike = new StageEnemy(squad, isDead));
            alike.Count++;
            alike.Power = MathF.Max(alike.Power, squad.GetSquadPower());
        }
        return enemies;
    }
}

/// <summary>An enemy as a small card. A press tells who that is.</summary>
public sealed class StageEnemyScrollItem : Behaviour
{
    [FromLayout] Portrait m_Icon = null!;
    [FromLayout] Icon m_RaceIcon = null!;
    [FromLayout] Widget m_DeadMark = null!;
    [FromLayout] Plaque m_Count = null!;

    SquadData? m_Squad;

    public void UpdateInfo(SquadData squad, int count, bool isDead)
    {
        m_Squad = squad;
        UnitData unit = UnitsDataStorage.Instance.GetById(squad.HeroId)!;
        (m_Icon.Figure, m_Icon.Grey, m_Icon.Rarity) = (unit.TemplateName, isDead, ResourcesHelper.GetUnitFrame(unit.Rarity));
        m_DeadMark.SetActive(isDead);
        m_Count.SetActive(count > 1);
        m_Count.Text = $"×{count}";
        m_RaceIcon.Drawing = ResourcesHelper.GetRaceIcon(unit.Race, light: true);
    }

    void OnClick() => UIManager.Instance?.GetDialog<MissionEnemyInfoDialog>()?.Show(m_Squad);
}

/// <summary>A single enemy with its name.</summary>
public sealed class EnemyUnitScrollItem : Behaviour
{
    [FromLayout] Portrait m_Icon = null!;
    [FromLayout] Icon m_RaceIcon = null!;
    [FromLayout] Label? m_NameText;

    SquadData? m_Squad;

    public void UpdateInfo(SquadData? squad)
    {
        m_Squad = squad;
        UnitData? unit = UnitsDataStorage.Instance.GetById(squad?.HeroId);
        m_Icon.Figure = unit?.TemplateName;
        m_Icon.Rarity = unit is null ? 0 : ResourcesHelper.GetUnitFrame(unit.Rarity);
        m_RaceIcon.Drawing = unit is null ? null : ResourcesHelper.GetRaceIcon(unit.Race, light: true);
        m_NameText?.Text = Localization.Get(unit?.Name ?? "");
    }

    void OnClick() => UIManager.Instance?.GetDialog<MissionEnemyInfoDialog>()?.Show(m_Squad);
}
