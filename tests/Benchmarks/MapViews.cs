using System.Diagnostics;
using System.Globalization;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.Benchmarks;

/// <summary>The world map at 1280x720, without a graphics card: while somebody looks at it, and while it is moved.</summary>
static class MapViews
{
    const int Count = 600, Swing = 100;

    public static readonly Measurement Rest = new("the map at rest: a whole frame, drawn by the processor", "3 ms", static () => Measure(static (_, _) => { }));
    public static readonly Measurement FarRest = new("the whole map in the window, at rest",
        "3 ms", static () => Measure(static (_, _) => { }, static view => view.SetZoom(100)));
    public static readonly Measurement Panned = new("the map while it is panned", "16.7 ms",
        static () => Measure(static (view, frame) => view.SetPosition(view.Camera.Position + new System.Numerics.Vector2(Direction(frame) * 0.05f, 0))));
    public static readonly Measurement Zoomed = new("the map while it is zoomed", "16.7 ms",
        static () => Measure(static (view, frame) => view.SetZoom(view.Camera.OrthographicSize + Direction(frame) * 0.02f)));

    static int Direction(int frame) => frame % (2 * Swing) < Swing ? 1 : -1;

    static string Measure(Action<MapCamera, int> move, Action<MapCamera>? begin = null)
    {
        Layouts.Register(typeof(MapCamera).Assembly);
        Screen.Resize((int)Measures.ScreenWidth, (int)Measures.ScreenHeight);
        using BandPainter painter = new();
        using SKBitmap screen = new(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        PixelCopy.AlsoInMotion = true;
        Preview.Show(Preview.Find("Map")!);
        MapCamera view = Map.Instance!.m_MapCamera;
        for (int i = 0; i < 300 || ArtLibrary.Shared.PreloadsLeft > 0 || !Curtain.IsScenePainted(); i++)
        {
            if (i == 10) begin?.Invoke(view);
            Draw();
        }
        double[] times = new double[Count];
        TimeSpan before = Process.GetCurrentProcess().TotalProcessorTime;
        for (int i = 0; i < Count; i++)
        {
            long start = Stopwatch.GetTimestamp();
            move(view, i);
            Draw();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        double processor = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds / Count;
        Array.Sort(times);
        return string.Create(CultureInfo.InvariantCulture,
            $"{times[Count / 2]:0.0} ms, 5 %: {times[Count / 20]:0.0} ms (all processors together {processor:0.0}), 99 %: {times[Count * 99 / 100]:0.0} ms");

        void Draw()
        {
            FrameLoop.Tick(OffscreenHost.FrameSeconds);
            using SKPicture picture = Stage.Record();
            painter.Paint(picture, screen.GetPixels(), screen.Width, screen.Height, screen.RowBytes);
        }
    }
}
