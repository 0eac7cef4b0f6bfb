using System.Diagnostics;
using System.Globalization;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>What the player waits for once the heroes are chosen: the countdown of two seconds, and their way to the enemy.</summary>
static class FirstBlow
{
    const int Times = 5;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(30);

    /// <summary>As long as somebody looks at the heroes.</summary>
    static readonly TimeSpan s_Look = TimeSpan.FromSeconds(3);

    public static readonly Measurement Waited = new("from \"To battle\" to the fight and to its first blow", "2 s by rule, 1 s more", static () =>
    {
        List<(double Fight, double Blow)> waits = [];
        for (int i = 0; i < Times; i++) waits.Add(Wait());
        return string.Create(CultureInfo.InvariantCulture,
            $"{Median(waits.Select(static wait => wait.Fight)):0.00} s, {Median(waits.Select(static wait => wait.Blow)):0.00} s");
    });

    static double Median(IEnumerable<double> seconds) => seconds.Order().ElementAt(Times / 2);

    static (double Fight, double Blow) Wait()
    {
        Layouts.Register(typeof(BaseDialog).Assembly);
        using OffscreenHost host = new();
        Preview.Play(Preview.Find("Tactics/usual")!, host);
        FrameLoop.RunUntil(static () => false, s_Look);
        long start = Stopwatch.GetTimestamp();
        Preview.Press("ToBattleContainer", host);
        Expect(static () => Battle?.gameState.state.Value == BattleState.StageInProgress, "fight");
        double fight = Stopwatch.GetElapsedTime(start).TotalSeconds;
        Expect(static () => Battle!.unit.GetEntities([])
            .Exists(static unit => unit is { hasHealth: true, hasMaxHealth: true } && unit.health.Value < unit.maxHealth.Value), "blow");
        return (fight, Stopwatch.GetElapsedTime(start).TotalSeconds);
    }

    static Contexts? Battle => UIManager.Instance?.BattleContexts;

    static void Expect(Func<bool> happens, string name)
    {
        if (!FrameLoop.RunUntil(happens, s_Patience)) throw new TimeoutException($"There is no {name}");
    }
}
