using System.Diagnostics;
using System.Globalization;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>The fullest battle that there is: nine heroes with all their abilities on each side, at 60 frames a second.</summary>
static class FullBattle
{
    const int Battles = 200;
    const float Frame = 1f / 60;

    static (string[] Left, string[] Right) Heroes()
    {
        BattleStart.LoadBalance();
        string[] heroes = [.. UnitsDataStorage.Instance.GetAllHeroes().Select(hero => hero.Id).Order(StringComparer.Ordinal)];
        return ([.. heroes.Where((_, i) => i % 2 == 0).Take(9)], [.. heroes.Where((_, i) => i % 2 == 1).Take(9)]);
    }

    public static readonly Measurement Speed = new("a battle of 9 against 9 with abilities, on one core", "500 x real time", () =>
    {
        Fight(0, 100);
        (double battleSeconds, TimeSpan time, _) = Fight(100, Battles);
        return string.Create(CultureInfo.InvariantCulture, $"{battleSeconds / time.TotalSeconds:0} x real time");
    });

    public static readonly Measurement Memory = new("a frame of this battle after its first second", "0 bytes", () =>
    {
        Fight(0, 100);
        (_, _, double bytes) = Fight(100, Battles);
        return string.Create(CultureInfo.InvariantCulture, $"{bytes:0.####} bytes");
    });

    /// <summary>Measures from the first second of the fight to its last frame.</summary>
    static (double BattleSeconds, TimeSpan Time, double BytesPerFrame) Fight(int first, int count)
    {
        long bytes = 0, frames = 0;
        Stopwatch watch = new();
        (string[] left, string[] right) = Heroes();
        for (int i = first; i < first + count; i++)
        {
            PvPMissionConfig mission = new(new Opponent(HeroSquad.Army(right, 20, 5)), 120, PvpBattleType.Default);
            using HeadlessBattle battle = new(mission, HeroSquad.Army(left, 20, 5), (ulong)i, Frame);
            while (battle.State != BattleState.StageInProgress) battle.Step();
            for (int frame = 0; frame < 60; frame++) battle.Step();
            long before = GC.GetAllocatedBytesForCurrentThread();
            watch.Start();
            for (; battle.State == BattleState.StageInProgress; frames++) battle.Step();
            watch.Stop();
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        return (frames * Frame, watch.Elapsed, (double)bytes / frames);
    }

    sealed class Opponent(IReadOnlyList<ISquad> squads) : IOpponent { public IReadOnlyList<ISquad> Squads => squads; }
}
