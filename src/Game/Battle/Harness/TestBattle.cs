using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A battle that needs neither server nor player.</summary>
/// <param name="Seed">The same seed gives the same battle; without one each battle is different.</param>
sealed record TestBattle(IMissionConfig Mission, IReadOnlyList<ISquad> Army, bool IsAutoBattle = false, ulong? Seed = null)
{
    /// <summary>A mission of the campaign, "1" for the first one, with an army of <c>balance/armies.json</c>.</summary>
    /// <exception cref="ArgumentException">There is no such mission or army; the message names those that exist.</exception>
    public static TestBattle OfCampaign(string mission, string army, ulong? seed)
    {
        MissionData data = TestMissions.Find(mission)
            ?? throw new ArgumentException($"There is no mission '{mission}'. There are: {string.Join(", ", TestMissions.Names.Take(12))} …");
        List<ISquad> squads = TestArmies.Find(army)
            ?? throw new ArgumentException($"There is no army '{army}'. There are: {string.Join(", ", TestArmies.Names)}");
        return new(new CampaignMissionConfig(data, MissionDifficulty.Normal), squads, Seed: seed);
    }

    /// <summary>The fullest field there is: nine heroes with all their abilities on each side.</summary>
    public static TestBattle NineAgainstNine(ulong? seed)
    {
        string[] heroes = [.. UnitsDataStorage.Instance.GetAllHeroes().Select(static hero => hero.Id).Order(StringComparer.Ordinal)];
        List<ISquad> Side(int first) => HeroSquad.Army(heroes.Where((_, i) => i % 2 == first).Take(9), 20, 5);
        return new(new PvPMissionConfig(new Opponent(Side(1)), 120, PvpBattleType.Default), Side(0), Seed: seed);
    }

    sealed class Opponent(IReadOnlyList<ISquad> squads) : IOpponent
    {
        public IReadOnlyList<ISquad> Squads => squads;
    }
}
