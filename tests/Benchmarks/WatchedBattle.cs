/*
 * Times a nine-against-nine battle and weighs its memory, either recorded without a window or
 * drawn in one. A measurement hands two frame callbacks to Fight, which plays one seeded battle
 * and calls the first until the stage is in progress and the second while it is fought. Measure
 * repeats such battles with new seeds until it has enough timed frames, then reports the median
 * and the 99th percentile. Fight's loops do not move the game on by themselves, so a callback has
 * to advance a frame or the loops would not end.
 */
using System.Diagnostics;
using System.Globalization;
using SkiaSharp;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>The fullest battle as a player sees it: nine against nine with everything that flies, bursts and rises.</summary>
static class WatchedBattle
{
    /// <summary>
    /// The least number of timed frames. It is checked between battles, so the last one is played
    /// out and the sample may be larger.
    /// </summary>
    const int Frames = 1200;
    /// <summary>
    /// In game time, for the waiting before the fight and the fight together, because Fight works
    /// out the end once.
    /// </summary>
    const double LongestBattle = 150;

    static readonly TimeSpan s_LongestWait = TimeSpan.FromSeconds(5);
    /// <summary>
    /// Nothing here sets it, so waiting on it is a plain pause that ends with its timeout.
    /// </summary>
    static readonly ManualResetEventSlim s_Never = new();

    public static readonly Measurement Recording = new("a watched battle of 9 against 9: update, layout and recording", "2 ms, 99 %: 4 ms", () =>
    {
        using OffscreenHost host = new();
        return Measure(static () =>
        {
            FrameLoop.Tick(OffscreenHost.FrameSeconds);
            using SKPicture picture = Stage.Record();
        });
    });

    public static readonly Measurement Memory = new("memory that a frame of this battle allocates", "2 KB", () =>
    {
        using OffscreenHost host = new();
        long bytes = 0, frames = 0;
        // One whole battle goes unmeasured, so that what is made once and then kept does not weigh
        // on the average.
        Fight(1, static () => Draw().Dispose(), static () => Draw().Dispose());
        Fight(1, static () => Draw().Dispose(), () =>
        {
            // Counts this thread alone; what background work allocates is left out.
            long before = GC.GetAllocatedBytesForCurrentThread();
            Draw().Dispose();
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            frames++;
        });
        // The divisor is at least 1, so a battle that never reached its fight gives 0 bytes
        // instead of a division by zero.
        return $"{bytes / Math.Max(1, frames)} bytes";
    });

    public static readonly Measurement OnScreen = new("this battle in a window, with OpenGL",
        "with a card 60 a second, 99 %: 16.7 ms", static () => InWindow(DrawnBy.OpenGl));
    public static readonly Measurement WithoutOpenGl = new("this battle in a window, without it", "99 %: 6.9 ms", static () => InWindow(DrawnBy.Processor));
    public static readonly Measurement Large = new("this battle in a window of 2560x1440, without it",
        "99 %: 16.7 ms", static () => InWindow(DrawnBy.Processor, (2560, 1440)));

    static SKPicture Draw()
    {
        FrameLoop.Tick(OffscreenHost.FrameSeconds);
        return Stage.Record();
    }

    static string InWindow(DrawnBy drawnBy, (int Width, int Height)? size = null)
    {
        // A machine without a display yields a text as its result, and the measurements after this
        // one can still run.
        try
        {
            using GameWindow window = new("Benchmark", drawnBy, size);
            return Measure(() => window.Frame(OffscreenHost.FrameSeconds));
        }
        catch (NoWindowException) { return "no window on this machine"; }
    }

    static string Measure(Action frame)
    {
        List<double> times = [];
        // The first battle makes the pictures, the others show them.
        Fight(1, frame, frame);
        TimeSpan processors = default;
        // Seed 1 was spent on the warm-up, so the timed battles start at 2.
        for (ulong seed = 2; times.Count < Frames; seed++)
            Fight(seed, frame, () =>
            {
                // Processor time covers the threads of the whole process and may exceed the time
                // on the clock. It is read outside the stopwatch's span, so reading it does not
                // lengthen the frame.
                TimeSpan before = Environment.CpuUsage.TotalTime;
                long start = Stopwatch.GetTimestamp();
                frame();
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                processors += Environment.CpuUsage.TotalTime - before;
            });
        times.Sort();
        // With 1200 sorted times the median is the one at index 600 and the 99 % value the one at
        // 1188.
        return string.Create(CultureInfo.InvariantCulture, $"{times[times.Count / 2]:0.0} ms, "
            + $"99 %: {times[times.Count * 99 / 100]:0.0} ms (all processors together {processors.TotalMilliseconds / times.Count:0.00})");
    }

    /// <param name="before">a frame before the fight</param>
    /// <param name="during">a frame of the fight itself</param>
    static void Fight(ulong seed, Action before, Action during)
    {
        FrameLoop.Reset();
        Layouts.Register(typeof(TestBattle).Assembly);
        BattleStart.LoadBalance();
        BattleControllerBehaviourTest battle = BattleStart.Open(TestBattle.NineAgainstNine(seed));
        double end = GameTime.Time + LongestBattle;
        while (GameTime.Time < end && battle.State != BattleState.StageInProgress)
        {
            // Results from the background are awaited before the frame, so that loading does not
            // use up the battle's game time in empty frames.
            BackgroundWork.WaitForResults(s_LongestWait);
            before();
        }
        // Pictures of figures are made beside the game; in a real one they have the seconds before the fight.
        while (ArtLibrary.Shared.PreloadsLeft > 0) s_Never.Wait(5);
        while (GameTime.Time < end && battle.State == BattleState.StageInProgress) during();
        FrameLoop.Reset();
    }
}
