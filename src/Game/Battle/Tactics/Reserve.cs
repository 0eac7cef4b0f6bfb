using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Rates the player's heroes for a fight against certain enemies, to find replacements for the squad.</summary>
sealed class Reserve
{
    /// <summary>Factor for the worth of a hero whose race is a special target of the enemies.</summary>
    const double Hated = 0.4;

    readonly UnitRace[] m_Races;

    public Reserve(IMissionConfig mission)
    {
        UnitData[] enemies =
        [
            .. (mission is PvPMissionConfig arena ? arena.OpponentInfo.Squads
                : Enumerable.Range(1, mission.MaxStages()).SelectMany(stage => mission.GetEnemies(stage) ?? []))
                .Select(static enemy => UnitsDataStorage.Instance.GetById(enemy.GetUnitId())).OfType<UnitData>()
        ];
        m_Races = [.. enemies.Select(static enemy => enemy.Race)];
        Warnings = new(enemies);
    }

    public MissionWarnings Warnings { get; }

    /// <summary>The hero's power against these enemies. Races change how much damage he deals and takes.</summary>
    public double Worth(UnitInfo hero)
    {
        UnitRace own = hero.GetData()!.Race;
        return hero.GetPower() * (Warnings.Hated.Contains(own) ? Hated : 1) * m_Races.Average(other =>
            Math.Sqrt(RaceDamageLogic.ApplyBonus(own, other, 1) / RaceDamageLogic.ApplyBonus(other, own, 1)));
    }

    /// <summary>
    /// Whether one more hero could join the squad. Nothing helps as much, and a hasty
    /// player overlooks it. Some floors of the Tower don't let any other hero in, though.
    /// </summary>
    public static bool HasFreePlace(IMissionConfig? mission)
    {
        PlayerProfile player = PlayerProfile.Instance;
        return player.GetArmy(mission?.ArmyType() ?? PlayerArmyType.Default) is { } army && army.CountUnits() < SpawnSectorLogic.ArmySize
            && player.PlayerHeroes.Values.Any(hero => !army.HasUnit(hero) && (mission is not TowerMissionConfig tower || army.MayJoin(hero, tower.Data)));
    }

    /// <summary>All exchanges of one hero for another, the most promising ones first.</summary>
    public IEnumerable<(int Goes, UnitInfo Comes)> Exchanges((UnitInfo Hero, int Cell)[] squad) =>
        PlayerProfile.Instance.PlayerHeroes.Values.Where(hero => !Array.Exists(squad, one => one.Hero.GameDataId == hero.GameDataId))
            .SelectMany(hero => Enumerable.Range(0, squad.Length).Select(goes => (Goes: goes, Comes: hero)))
            .OrderByDescending(one => Worth(one.Comes) - Worth(squad[one.Goes].Hero));

    /// <summary>How far the squad got: 1 for a victory, otherwise the share of the enemies that it has beaten.</summary>
    public static double Far(HeadlessBattle battle, IMissionConfig mission)
    {
        if (battle.IsVictory) return 1;
        int stage = battle.Contexts.gameState.stage.Current;
        double left = 0;
        foreach (UnitEntity enemy in battle.Contexts.meta.groups.value.EnemyLiveUnits) left += enemy.health.Value / enemy.maxHealth.Value;
        int all = mission is PvPMissionConfig arena ? arena.OpponentInfo.Squads.Count : mission.GetEnemies(stage)?.Count ?? 1;
        return (stage - left / Math.Max(left, all)) / Math.Max(mission.MaxStages(), 1);
    }
}
