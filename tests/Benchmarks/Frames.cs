using System.Diagnostics;
using System.Globalization;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Benchmarks;

/// <summary>What a frame costs in which as much is to be seen as in the fullest battle.</summary>
static class Frames
{
    const int Warm = 60, Count = 600;

    public static readonly Measurement Recording = new("a crowded field: update, layout and recording", "2 ms, 99 %: 4 ms", () =>
    {
        using CrowdedField field = new();
        return Time(static () =>
        {
            FrameLoop.Tick(OffscreenHost.FrameSeconds);
            using SKPicture picture = Stage.Record();
        });
    });

    public static readonly Measurement Memory = new("memory that one of these frames allocates", "2 KB", () =>
    {
        using CrowdedField field = new();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Count; i++)
        {
            FrameLoop.Tick(OffscreenHost.FrameSeconds);
            using SKPicture picture = Stage.Record();
        }
        return $"{(GC.GetAllocatedBytesForCurrentThread() - before) / Count} bytes";
    });

    public static readonly Measurement OnScreen = new("the crowded field in a window, with OpenGL",
        "with a card 60 a second, 99 %: 16.7 ms", () => InWindow(DrawnBy.OpenGl));
    public static readonly Measurement WithoutOpenGl = new("the crowded field in a window, without it",
        "60 a second, 99 %: 16.7 ms", () => InWindow(DrawnBy.Processor));

    static string InWindow(DrawnBy drawnBy)
    {
        try
        {
            using CrowdedField field = new();
            using GameWindow window = new("Benchmark", drawnBy);
            GameTime.TargetFrameRate = 2000;
            return Time(window.Frame);
        }
        catch (NoWindowException) { return "no window on this machine"; }
    }

    static string Time(Action frame)
    {
        double[] times = new double[Count];
        for (int i = -Warm; i < Count; i++)
        {
            long start = Stopwatch.GetTimestamp();
            frame();
            if (i >= 0) times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return string.Create(CultureInfo.InvariantCulture, $"{times[Count / 2]:0.0} ms, 99 %: {times[Count * 99 / 100]:0.0} ms");
    }
}
