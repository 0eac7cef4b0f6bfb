using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The scene as all pages of a wide window have it behind them: soft, in their colours. Painted once when the first of them opens, so a
/// frame pays no more for it than for a plain wall, and nothing changes from page to page.
/// </summary>
static class SceneBehind
{
    /// <summary>Large enough to be stretched without showing it.</summary>
    const int Smaller = 4;

    const float Tint = 0.66f;

    static readonly Action s_Take = Take;

    static int s_Pages;
    static (int Width, int Height) s_Window;

    /// <summary>None: no page needs it, or there is no scene.</summary>
    public static SKImage? Picture { get; private set; }

    /// <summary>Late in the frame, when everything has its place.</summary>
    public static void Want()
    {
        if (Picture is null || s_Window != (Screen.Width, Screen.Height)) FrameLoop.OncePerFrame(s_Take);
    }

    public static void Enter()
    {
        if (++s_Pages == 1) Forget();
    }

    public static void Leave() => s_Pages--;

    static void Forget()
    {
        Picture?.Dispose();
        Picture = null;
    }

    static void Take()
    {
        Forget();
        s_Window = (Screen.Width, Screen.Height);
        if (Interface.SoftWorlds() is not { } soft) return;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Math.Max(1, Screen.Width / Smaller), Math.Max(1, Screen.Height / Smaller)));
        SKCanvas canvas = surface.Canvas;
        SKRect all = canvas.LocalClipBounds;
        using (soft) canvas.DrawImage(soft, all, new SKSamplingOptions(SKCubicResampler.Mitchell));
        using SKPaint tint = new() { Shader = PageFrame.NewWall(Tint) };
        canvas.Scale(1, all.Height);
        canvas.DrawRect(0, 0, all.Width, 1, tint);
        Picture = surface.Snapshot();
    }
}
