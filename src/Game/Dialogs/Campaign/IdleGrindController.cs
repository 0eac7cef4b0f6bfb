namespace Tyrmoria.Game;

/// <summary>A small endless fight beside the camp: heroes of the player's army against enemies of the missions won last.</summary>
sealed class IdleGrindController : Behaviour
{
    const int MostMissions = 3;

    /// <summary>Ids of the units that are shown as long as the player has met too few enemies.</summary>
    static readonly string[] m_DefaultEnemies = ["5521b844-941d-4748-8201-9d21b4b979c4", "5e364f24-51d5-4fd7-9940-379d16109cbf"];

    [FromLayout] FigureView[] m_Player = null!;
    [FromLayout] FigureView[] m_Enemy = null!;

    readonly List<IdleUnit> m_Units = [];

    public void Show()
    {
        if (m_Units.Count > 0) return;
        List<UnitInfo> heroes = PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default);
        int pairs = Math.Min(m_Player.Length, heroes.Count);
        UnitData?[] enemies = GetEnemies(pairs);
        for (int i = 0; i < m_Player.Length; i++)
        {
            m_Player[i].Shown = i < pairs ? heroes[i].GetData()?.TemplateName : null;
            m_Enemy[i].Shown = i < pairs ? enemies[i]?.TemplateName : null;
            if (m_Player[i].Figure is not { } hero || m_Enemy[i].Figure is not { } enemy) continue;
            enemy.Mirrored = true;
            IdleUnit one = new(hero, isPlayer: true), other = new(enemy, isPlayer: false);
            one.Begin(other);
            other.Begin(one);
            m_Units.Add(one);
            m_Units.Add(other);
        }
    }

    public void Hide()
    {
        m_Units.Clear();
        foreach (FigureView view in (FigureView[])[.. m_Player, .. m_Enemy]) view.Shown = null;
    }

    protected override void Update()
    {
        foreach (IdleUnit unit in m_Units) unit.Update(GameTime.DeltaTime);
    }

    static MissionData? LastMission => PlayerProfile.Instance.GetLastCompletedMission(MissionDifficulty.Normal)?.m_Data;

    /// <summary>Ordinary enemies of the last missions, in the order in which they stood there.</summary>
    public static UnitData?[] GetEnemies(int amount)
    {
        List<UnitData?> enemies = [];
        MissionData? mission = LastMission;
        for (int i = 0; i < MostMissions && mission is not null; i++, mission = MissionsDataStorage.Instance.GetById(mission.PrevMissionsId))
            enemies.AddRange(mission.GetSquadsForDifficulty(MissionDifficulty.Normal).SelectMany(static stage => stage ?? [])
                .Select(static squad => UnitsDataStorage.Instance.GetById(squad.HeroId)).Where(static unit => unit?.DefaultRadius == UnitRadius.Big));
        while (enemies.Count < amount) enemies.Add(UnitsDataStorage.Instance.GetById(m_DefaultEnemies[Random.Shared.Next(m_DefaultEnemies.Length)]));
        return [.. enemies.Take(amount)];
    }

    protected override void OnDisabled() => Hide();
}
