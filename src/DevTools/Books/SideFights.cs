using Tyrmoria.Battle;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>The simulated player's fights beside the campaign: all that Arena, dungeons and Tower allow, with the present squad.</summary>
sealed class SideFights(Random dice, Func<IMissionConfig, Outcome> fight)
{
    /// <summary>How strongly the chances of a victory depend on the ratio of the powers, as measured in fights.</summary>
    const int StrengthInArena = 6;

    static PlayerProfile Player => PlayerProfile.Instance;
    static DungeonsManager Dungeons => DungeonsManager.Instance;
    static PlayerArmyInfo Army => Player.GetArmy(PlayerArmyType.Default)!;

    /// <summary>True if there was anything to fight.</summary>
    public bool Visit()
    {
        bool isDone = false;
        while (Ledger.Enter("Arena", FightInArena) || Ledger.Enter("dungeons", GoBelow) || Ledger.Enter("Tower", Climb)) isDone = true;
        return isDone;
    }

    /// <summary>Fights the most promising opponent, by what a victory would bring, what a defeat would cost, and the powers.</summary>
    bool FightInArena()
    {
        if (!Player.IsPvPAvailable() || !PvpManager.Instance.IsInited
            || !PvpManager.Instance.IsSeasonActive() || Player.GetPvpTicketsAmount() <= 0) return false;
        PvPMissionConfig mission = null!;
        Session.Current.Wait(done => GameRequest.PvpGetOpponents(list =>
        {
            PvpOpponentInfo best = list["opponents"]!.AsArray().Select(static one => new PvpOpponentInfo(one!.AsObject())).MaxBy(Promise)!;
            ArenaKind.Begin(new PvPMissionConfig(best, GameData.Instance.PvPData.PvpBattleTimeLimit, PvpBattleType.Default), [], begun =>
            {
                mission = begun;
                done();
            }, static _ => false);
        }, static _ => false));
        bool isWon = fight(mission).IsWon;
        Session.Current.Wait(done => ArenaKind.Finish(mission, isWon, null, _ => done(), static _ => false));
        return true;
    }

    static double Promise(PvpOpponentInfo one)
    {
        double odds = Math.Pow(Army.GetPower() / one.GetPowerValue(), StrengthInArena);
        int own = Player.PvpRank, theirs = one.GetRankValue();
        return (odds * ArenaRules.Stake(own, theirs) - ArenaRules.DefeatStake(own, theirs)) / (1 + odds);
    }

    /// <summary>Fights in the deepest depth that is open: its finished stages pay even if the last one is lost.</summary>
    bool GoBelow()
    {
        if (!Dungeons.IsInited || !Dungeons.CanEnterAnyDungeon()) return false;
        DungeonInfo[] open = [.. DungeonsDataStorage.Instance.Records
            .Select(static dungeon => Dungeons.GetDungeonById(dungeon.Id)!).Where(static dungeon => dungeon.IsAvailable())];
        DungeonInfo dungeon = open[dice.Next(open.Length)];
        DungeonMissionData level = dungeon.Data!.Levels.Last(level => dungeon.IsDungeonStageAvailable(level.LevelNumber));
        Session.Current.Wait(done => DungeonKind.Begin(level, CampaignBattles.UnitsCheck(Army), done, static _ => false));
        Outcome outcome = fight(new DungeonMissionConfig(level, 1));
        Session.Current.Wait(done => DungeonKind.Finish(level, outcome.Stages, outcome.IsWon, _ => done()));
        return true;
    }

    /// <summary>Climbs as high as possible. After a defeat the player comes back at the next visit.</summary>
    bool Climb()
    {
        Player.Tower.TryResetTowerSeason();
        TowerStageData? floor = TowerStagesDataStorage.Instance.Records
            .LastOrDefault(static floor => Player.Tower.IsTowerStageAvailable(floor) && !Player.Tower.IsTowerStageCompleted(floor));
        if (floor is null || Player.Level < GameData.Instance.Tower.AvailableFromLevel || Player.Tower.GetEnergyAmount() < floor.EnergyCost) return false;
        if (floor.IsBonusStage())
        {
            Session.Current.Wait(done => TowerClimb.TakeGift(floor, _ => done(), _ => done()));
            return true;
        }
        (UnitInfo Hero, int Cell)[] home = [.. TooMany(floor)];
        foreach ((UnitInfo hero, _) in home) Army.RemoveFromArmy(hero.m_DbId!);
        List<UnitInfo> guests = [];
        foreach ((_, int cell) in home)
            if (BestGuest(floor, [.. home.Select(static one => one.Hero), .. guests]) is { } guest)
            {
                Army.AddToArmy(guest, cell);
                guests.Add(guest);
            }
        bool isWon = Army.CountUnits() > 0 && Win(floor);
        foreach (UnitInfo guest in guests) Army.RemoveFromArmy(guest.m_DbId!);
        foreach ((UnitInfo hero, int cell) in home) Army.AddToArmy(hero, cell);
        if (home.Length > 0) Army.Save();
        return isWon;
    }

    /// <summary>The heroes who stay at home because the floor lets in only so many of their kind: the weakest.</summary>
    static IEnumerable<(UnitInfo, int)> TooMany(TowerStageData floor) =>
        floor.Conditions.SelectMany(static condition => Army.m_Squads.Where(squad => condition.Concerns(squad.m_Hero.GetData()!))
            .OrderByDescending(static squad => squad.GetPower()).Skip(condition.m_HeroesAmount))
            .Distinct().Select(static squad => (squad.m_Hero, squad.m_SquadIndex));

    /// <summary>The strongest other hero whom the floor lets in.</summary>
    static UnitInfo? BestGuest(TowerStageData floor, UnitInfo[] others) => Player.PlayerHeroes.Values
        .Where(hero => !Army.HasUnit(hero) && !others.Contains(hero) && floor.Conditions.All(condition =>
            !condition.Concerns(hero.GetData()!) || Army.m_Squads.Count(squad => condition.Concerns(squad.m_Hero.GetData()!)) < condition.m_HeroesAmount))
        .MaxBy(static hero => hero.GetPower());

    bool Win(TowerStageData floor)
    {
        Army.Save();
        TowerMissionConfig mission = new(floor);
        Session.Current.Wait(done => TowerClimb.Start(mission, CampaignBattles.UnitsCheck(Army), done, static _ => false));
        if (!fight(mission).IsWon)
        {
            TowerClimb.Lose(mission);
            return false;
        }
        Session.Current.Wait(done => TowerClimb.Win(mission, _ => done()));
        return true;
    }
}

/// <param name="Stages">the number of finished stages</param>
readonly record struct Outcome(bool IsWon, int Stages, double Far);
