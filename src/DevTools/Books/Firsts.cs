using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>
/// What the simulated player has for the first time. Missions, places, heroes and enemies are discoveries worth telling others about. Ranks of the squad's
/// heroes, floors of the Tower, depths, leagues and levels of great bosses count beside them.
/// </summary>
sealed class Firsts
{
    /// <summary>Times without anything new count from this day on, because the first week is full of new things.</summary>
    const int Settled = 10;

    readonly HashSet<First> m_Seen = [];
    readonly List<First> m_New = [];
    readonly HashSet<string> m_Met = [];
    readonly Gaps m_Any = new(), m_Discoveries = new(), m_Missions = new();

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>What the player already has isn't new.</summary>
    public void Know() => m_Seen.UnionWith(All());

    /// <summary>The player has seen the enemies of these stages.</summary>
    public void Meet(IMissionConfig mission, int stages)
    {
        for (int stage = 1; stage <= stages; stage++)
            m_Met.UnionWith((mission.GetEnemies(stage) ?? []).Select(static enemy => UnitsDataStorage.Instance.GetById(enemy.GetUnitId())!)
                .Where(static unit => !unit.IsHeroByDefault()).Select(Name));
    }

    /// <summary>Called after each visit, because floors are lost with the Tower's season, and bosses leave.</summary>
    public void Look(int day)
    {
        First[] found = [.. All().Where(m_Seen.Add)];
        m_New.AddRange(found);
        if (found.Length > 0) m_Any.Mark(day);
        if (found.Any(static one => one.IsDiscovery)) m_Discoveries.Mark(day);
        if (found.Any(static one => one.IsMission)) m_Missions.Mark(day);
    }

    /// <summary>Everything that is new since the last call. Of a row of missions it names the first and the last one.</summary>
    public string Tell()
    {
        string text = string.Join(", ", m_New.GroupBy(static one => one.Kind)
            .Select(static row => (row.Key, First: row.Min(static one => one.Number), Last: row.Max(static one => one.Number)))
            .Select(static row => row.Last == 0 ? row.Key : row.First == row.Last ? $"{row.Key} {row.Last}" : $"{row.Key} {row.First}-{row.Last}"));
        m_New.Clear();
        return text.Length > 0 ? text : "nothing new";
    }

    /// <param name="day">the last day</param>
    public string TellGap(int day) =>
        $"from day {Settled} on without anything new: {m_Any.Tell(day)}\nwithout a new mission, place, hero or enemy: {m_Discoveries.Tell(day)}\n"
            + $"without a new mission: {m_Missions.Tell(day)}";

    IEnumerable<First> All() =>
    [
        .. from difficulty in Enumerable.Range(0, (int)MissionDifficulty.Count).Select(static number => (MissionDifficulty)number)
           from mission in MissionsDataStorage.Instance.Records
           where mission.GetMissionNumber() > 0 && Player.IsMissionCompleted(mission.Id, difficulty)
           select new First(difficulty.ToString(), mission.GetMissionNumber(), IsDiscovery: true, IsMission: true),
        .. Enumerable.Range(0, (int)BaseBuildingType.expedition).Select(static number => (BaseBuildingType)number)
            .Where(Player.Base.IsBuildingRepaired).Select(static building => new First(building.ToString(), 0, IsDiscovery: true)),
        .. Player.PlayerHeroes.Values.Select(static hero => new First(Name(hero.GetData()!), 0, IsDiscovery: true)),
        .. m_Met.Select(static enemy => new First(enemy, 0, IsDiscovery: true)),
        .. HeroCare.Heroes().Where(static hero => hero.Rank > 1).Select(static hero => new First($"{Name(hero.GetData()!)}'s rank", hero.Rank)),
        .. TowerStagesDataStorage.Instance.Records.Where(Player.Tower.IsTowerStageCompleted).Select(static floor => new First("floor", floor.Order + 1)),
        .. from dungeon in DungeonsDataStorage.Instance.Records
           from depth in dungeon.Levels
           where DungeonsManager.Instance.GetDungeonById(dungeon.Id)?.IsDungeonStageAvailable(depth.LevelNumber + 1) == true
           select new First(dungeon.Id, depth.LevelNumber),
        .. Enumerable.Range(1, Player.MaxPvpLeague).Select(static league => new First("league", league)),
        .. WorldBossesManager.Instance.Missions.Where(static boss => boss.Attempts > 0 && boss.Data is not null)
            .Select(static boss => new First(boss.Data!.Id, boss.CurrentBossLevel)),
    ];

    static string Name(UnitData unit) => unit.Name!.Replace("unit_", "", StringComparison.Ordinal);

    readonly record struct First(string Kind, int Number, bool IsDiscovery = false, bool IsMission = false);

    /// <summary>Counts the days without something new, and finds the longest time without it.</summary>
    sealed class Gaps
    {
        int m_Last = Settled, m_Days, m_From, m_Length;

        public void Mark(int day)
        {
            if (day <= m_Last) return;
            m_Days++;
            Close(day);
            m_Last = day;
        }

        public string Tell(int day)
        {
            Close(day);
            return $"{Math.Max(0, day - Settled - m_Days)} days; the longest time: {m_Length} days, from day {m_From} to {m_From + m_Length}";
        }

        void Close(int day)
        {
            if (day - m_Last > m_Length) (m_From, m_Length) = (m_Last, day - m_Last);
        }
    }
}
