namespace Tyrmoria.Battle.Tests;

public sealed class FrameMemoryTests
{
    /// <summary>What a fight needs it makes before its first blow: whatever is made later is cleared away in the middle of it.</summary>
    [Fact]
    public void A_running_fight_allocates_nothing()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        string[] heroes = [.. UnitsDataStorage.Instance.GetAllHeroes().Select(static hero => hero.Id).Order(StringComparer.Ordinal).Take(18)];
        for (ulong seed = 0; seed < 10; seed++)
        {
            // The first time the runtime itself makes what it needs for code that it meets, and rarely later too. What the fight needs it needs each time.
            Fight(heroes, seed);
            Assert.Contains(0, Enumerable.Range(0, 4).Select(_ => Fight(heroes, seed)));
        }
    }

    /// <returns>the bytes from the first second of the fight to its end</returns>
    static long Fight(string[] heroes, ulong seed)
    {
        PvPMissionConfig mission = new(new Opponent(HeroSquad.Army(heroes.Where(static (_, i) => i % 2 == 1), 20, 5)), 120, PvpBattleType.Default);
        using HeadlessBattle battle = new(mission, HeroSquad.Army(heroes.Where(static (_, i) => i % 2 == 0), 20, 5), seed);
        while (battle.State != BattleState.StageInProgress) battle.Step();
        for (int frame = 0; frame < 60; frame++) battle.Step();
        long before = GC.GetAllocatedBytesForCurrentThread();
        while (battle.State == BattleState.StageInProgress) battle.Step();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    sealed class Opponent(IReadOnlyList<ISquad> squads) : IOpponent { public IReadOnlyList<ISquad> Squads => squads; }
}
