namespace Tyrmoria.DevTools;

/// <summary>
/// What was there for the first time: a mission won, a rank of somebody in the squad, a hero, a floor of the Tower, a depth, a league, a great boss's level.
/// </summary>
sealed class Firsts
{
    readonly HashSet<(string Kind, int Number)> m_Seen = [];
    readonly List<(string Kind, int Number)> m_New = [];
    (int From, int To) m_Gap;
    int m_LastDay, m_Days;

    static PlayerProfile Player => PlayerProfile.Instance;
    static IEnumerable<MissionDifficulty> Difficulties => Enumerable.Range(0, (int)MissionDifficulty.Count).Select(static number => (MissionDifficulty)number);

    /// <summary>What is there already is nothing new.</summary>
    public void Know() => m_Seen.UnionWith(All());

    /// <summary>After each visit, since floors are lost with the Tower's season and bosses leave.</summary>
    public void Look(int day)
    {
        int before = m_New.Count;
        m_New.AddRange(All().Where(m_Seen.Add));
        if (m_New.Count == before) return;
        m_Gap = Longer(day);
        if (day != m_LastDay) m_Days++;
        m_LastDay = day;
    }

    /// <summary>What is new since the last call, of a row of missions the first and the last one.</summary>
    public string Tell()
    {
        string text = string.Join(", ", m_New.GroupBy(static one => one.Kind)
            .Select(static row => (row.Key, First: row.Min(static one => one.Number), Last: row.Max(static one => one.Number)))
            .Select(static row => row.Last == 0 ? row.Key : row.First == row.Last ? $"{row.Key} {row.Last}" : $"{row.Key} {row.First}-{row.Last}"));
        m_New.Clear();
        return text.Length > 0 ? text : "nothing new";
    }

    /// <param name="day">the last one</param>
    public string TellGap(int day)
    {
        (int from, int to) = Longer(day);
        return $"days without anything new: {day - m_Days} of {day}; the longest time: {to - from} days, from day {from} to {to}";
    }

    (int From, int To) Longer(int day) => day - m_LastDay > m_Gap.To - m_Gap.From ? (m_LastDay, day) : m_Gap;

    static IEnumerable<(string, int)> All() =>
    [
        .. from difficulty in Difficulties
           from mission in MissionsDataStorage.Instance.Records
           where mission.GetMissionNumber() > 0 && Player.IsMissionCompleted(mission.Id, difficulty)
           select (difficulty.ToString(), mission.GetMissionNumber()),
        .. Player.PlayerHeroes.Values.Select(static hero => (Name(hero), 0)),
        .. HeroCare.Heroes().Where(static hero => hero.Rank > 1).Select(static hero => ($"{Name(hero)}'s rank", hero.Rank)),
        .. TowerStagesDataStorage.Instance.Records.Where(Player.Tower.IsTowerStageCompleted).Select(static floor => ("floor", floor.Order + 1)),
        .. from dungeon in DungeonsDataStorage.Instance.Records
           from depth in dungeon.Levels
           where DungeonsManager.Instance.GetDungeonById(dungeon.Id)?.IsDungeonStageAvailable(depth.LevelNumber + 1) == true
           select (dungeon.Id, depth.LevelNumber),
        .. Enumerable.Range(1, Player.MaxPvpLeague).Select(static league => ("league", league)),
        .. WorldBossesManager.Instance.Missions.Where(static boss => boss.Attempts > 0 && boss.Data is not null)
            .Select(static boss => (boss.Data!.Id, boss.CurrentBossLevel)),
    ];

    static string Name(UnitInfo hero) => hero.GetData()!.Name!.Replace("unit_", "", StringComparison.Ordinal);
}
