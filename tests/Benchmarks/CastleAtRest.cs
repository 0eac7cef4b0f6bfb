/*
 * Measures what a screen costs for each frame when the processor does the drawing. Measure opens a
 * screen, lets it run until its pictures are there, and then times 600 calls of Draw, which
 * advances the game, records the stage and paints the changed patches into a bitmap. The rows
 * differ only in the screen, in whether the view moves, and in whether the whole window is painted
 * regardless of change.
 */
using System.Diagnostics;
using System.Globalization;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>What the game costs while the player looks at the castle and touches nothing: 1280x720, without a graphics card.</summary>
static class CastleAtRest
{
    const int Count = 600;

    public static readonly Measurement Frame = new("the castle at rest: a whole frame, drawn by the processor",
        "a fifth of a core", static () => Measure(pan: 0));
    public static readonly Measurement Whole = new("the same castle, painted whole in each frame", "", static () => Measure(pan: 0, isWhole: true));
    public static readonly Measurement Panned = new("the castle while the view moves", "16.7 ms", static () => Measure(pan: 0.05f));

    /// <summary>What lies between the castle and a fight. Nobody stays there for long, but each of them has people who move.</summary>
    public static readonly Measurement WhereTo = new("\"Where to?\" at rest",
        "no slower than a fight", static () => Measure(pan: 0, screen: "BattleMenuDialog"));
    public static readonly Measurement Campaign = new("the campaign's page at rest",
        "no slower than a fight", static () => Measure(pan: 0, screen: "CampaignMissionDialog"));

    /// <summary>
    /// A pan other than zero needs a screen with a CastleCamera, since Draw moves that camera.
    /// </summary>
    static string Measure(float pan, bool isWhole = false, string screen = "Castle")
    {
        Layouts.Register(typeof(CastleCamera).Assembly);
        Screen.Resize((int)Measures.ScreenWidth, (int)Measures.ScreenHeight);
        using BandPainter painter = new();
        // Shared by the steps of a frame: the recording notes here what changed, the painter reads
        // it, and its share goes into the average.
        Patches changed = new(Screen.Width, Screen.Height);
        using SKBitmap window = new(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        // As in a window that no graphics card draws.
        PixelCopy.AlsoInMotion = true;
        Preview.Show(Preview.Find(screen)!);
        CastleCamera? camera = SceneObjects.Find<CastleCamera>();
        // Null on screens without the castle; the wait below then looks only at the pictures still
        // to load.
        BackdropNode? painting = SceneObjects.Find<CastleWorld>()?.Painting;
        // At least 600 frames go by uncounted, and more while anything is loading, so that neither
        // loading nor the opening of the screen is measured.
        for (int i = 0; i < 600 || ArtLibrary.Shared.PreloadsLeft > 0 || painting is { IsReady: false }; i++) Draw(0);
        double[] times = new double[Count], logic = new double[Count];
        float painted = 0;
        TimeSpan before = Process.GetCurrentProcess().TotalProcessorTime;
        // Counts this thread only, while the processor time above covers all threads of the
        // process.
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Count; i++)
        {
            long start = Stopwatch.GetTimestamp();
            // The view goes 100 frames one way and 100 back, at 0.05 a frame 5 units each way, so
            // it does not wander off during the 600 frames.
            logic[i] = Draw(i % 200 < 100 ? pan : -pan);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            painted += changed.Share / Count;
        }
        double processor = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds / Count;
        bytes = (GC.GetAllocatedBytesForCurrentThread() - bytes) / Count;
        Array.Sort(times);
        Array.Sort(logic);
        // The times are sorted, so index 300 is the median, 30 the fastest 5 % and 594 the 99 %.
        // Processor time of 4 ms a frame makes 240 ms a second at 60 frames, which is 24 % of a
        // core.
        return string.Create(CultureInfo.InvariantCulture, $"{times[Count / 2]:0.0} ms, 5 %: {times[Count / 20]:0.0} ms (logic {logic[Count / 2]:0.00}, "
            + $"all processors together {processor:0.0}: {processor * 60 / 1000:0 %} of a core at 60 frames a second), "
            + $"99 %: {times[Count * 99 / 100]:0.0} ms, {bytes} bytes, {painted:0.0 %} of the window painted a frame");

        double Draw(float move)
        {
            long start = Stopwatch.GetTimestamp();
            if (move != 0) camera!.DoAutoMoveCameraToWorldPosition(camera.X + move);
            FrameLoop.Tick(OffscreenHost.FrameSeconds);
            using SKPicture picture = Stage.Record(changed);
            // Comes after the recording, so only the painting grows and the logic time stays
            // comparable.
            if (isWhole) changed.AddAll();
            // Taken before the painting: the logic is the tick and the recording, while the
            // caller's clock covers the painting too.
            double spent = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            painter.Paint(picture, window.GetPixels(), window.Width, window.Height, window.RowBytes, changed);
            return spent;
        }
    }
}
