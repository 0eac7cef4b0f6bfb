using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The blurred scene beside the pages of a wide window, in the colours of the pages. It is painted once, when the first
/// page opens, so that it costs no more in a frame than a plain background, and doesn't change from page to page.
/// </summary>
static class SceneBehind
{
    /// <summary>The picture is smaller than the window by this factor, which can't be seen when it is stretched.</summary>
    const int Smaller = 4;

    const float Tint = 0.66f;

    static readonly Action s_Take = Take;

    static int s_Pages;
    static (int Width, int Height) s_Window;

    /// <summary>null if no page needs it or there is no scene.</summary>
    public static SKImage? Picture { get; private set; }

    /// <summary>Asks for the picture. It is taken late in the frame, when everything has its place.</summary>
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
