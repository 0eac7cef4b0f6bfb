using System.Diagnostics;
using System.Globalization;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Benchmarks;

/// <summary>What a battle's pictures cost at 1280x720, drawn by one core without a GPU.</summary>
static class Pictures
{
    const int Frames = 200, Units = 18;

    static readonly string[] s_Elements = ["fire", "frost", "leaf", "stone", "storm", "light", "shadow", "blood", "steel", "spirit", "venom", "dream"];
    static readonly string[] s_Kinds = ["cast", "ground", "hit", "aura", "shot"];

    static string[] Heroes => [.. ArtLibrary.Shared.FigureNames.Where(static name => !name.StartsWith("e_", StringComparison.Ordinal)).Take(Units)];

    public static readonly Measurement Baking = new("bitmaps of all clips of 18 heroes, on all cores", "2 s", () =>
    {
        ArtLibrary art = new();
        long start = Stopwatch.GetTimestamp();
        foreach (string hero in Heroes) art.PreloadFigure(hero, Measures.FigureScale, "idle", "walking",
            "attack_melee", "attack_range", "cast_0", "cast_ultimate", "hurt", "death", "victory");
        int count = art.PreloadsLeft;
        SpinWait.SpinUntil(() => art.PreloadsLeft == 0);
        return string.Create(CultureInfo.InvariantCulture, $"{Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s, {count}, {art.FigureBytes >> 20} MB");
    });

    public static readonly Measurement Figures = new("18 walking figures from bitmaps, a frame", "1 ms, 0 bytes", () =>
    {
        Node field = new("field");
        for (int i = 0; i < Units; i++)
        {
            FigureNode unit = new(ArtLibrary.Shared.NewFigure(Heroes[i]), field) { Position = PlaceOf(i), Scale = new(Measures.FigureScale) };
            unit.Figure.Play("walking", loop: true);
        }
        return Measure(field);
    });

    public static readonly Measurement Effects = new("18 effects of all elements at their fullest, a frame", "9 ms, 0 bytes", () =>
    {
        Node field = new("field");
        for (int i = 0; i < Units; i++)
        {
            EffectNode effect = new($"{s_Elements[i % s_Elements.Length]}_{s_Kinds[i % s_Kinds.Length]}", field)
            {
                Position = PlaceOf(i), Scale = new(Measures.FigureScale)
            };
            effect.Advance(effect.Hit + 0.15f);
            effect.IsPaused = !effect.Loops;
        }
        return Measure(field);
    });

    public static readonly Measurement Place = new("a battlefield with everything that moves on it, a frame",
        "4 ms, 0 bytes", () => Measure(new BackdropNode("field")));

    static System.Numerics.Vector2 PlaceOf(int i) => new(160 + i % 9 * 120, 400 + i / 9 * 140);

    static string Measure(Node scene)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo((int)Measures.ScreenWidth, (int)Measures.ScreenHeight));
        for (int i = 0; i < 30 || ArtLibrary.Shared.PreloadsLeft > 0 || scene is BackdropNode { IsReady: false }; i++) Frame(scene, surface.Canvas);
        // The processor's own time: what else runs on the machine doesn't count.
        TimeSpan start = Environment.CpuUsage.TotalTime;
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Frames; i++) Frame(scene, surface.Canvas);
        double time = (Environment.CpuUsage.TotalTime - start).TotalMilliseconds / Frames;
        bytes = (GC.GetAllocatedBytesForCurrentThread() - bytes) / Frames;
        scene.DestroyNow();
        return string.Create(CultureInfo.InvariantCulture, $"{time:0.00} ms, {bytes} bytes");
    }

    static void Frame(Node scene, SKCanvas canvas)
    {
        FrameLoop.Tick(1 / 60.0);
        scene.DrawTree(canvas);
    }
}
