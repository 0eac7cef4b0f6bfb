using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The shadow under a figure. It is drawn apart from the figure, so that it stays on the ground when the figure leaps.</summary>
static class FigureShadow
{
    const int Width = 128, Height = 40, Edge = 8;

    static readonly SKColor s_Colour = new(0x14, 0x0a, 0x32, 95);
    static readonly SKSamplingOptions s_Smooth = new(SKFilterMode.Linear);
    static readonly SKImage s_Picture = Paint();

    /// <summary>Painted once: blurring the shadows of eighteen units in each frame would cost more than drawing the units.</summary>
    static SKImage Paint()
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Width, Height));
        using SKPaint paint = new() { IsAntialias = true, Color = s_Colour, MaskFilter = Paints.Blur(3) };
        surface.Canvas.DrawOval(SKRect.Create(Edge, Edge, Width - 2 * Edge, Height - 2 * Edge), paint);
        return surface.Snapshot();
    }

    /// <summary>The shadow's place, with its soft edge.</summary>
    /// <param name="box">the shadow without its soft edge, under a figure on the ground</param>
    /// <param name="below">distance from the figure down to the ground</param>
    public static SKRect PlaceOf(SKRect box, float below)
    {
        box.Offset(0, below);
        return SKRect.Inflate(box, box.Width * Edge / (Width - 2 * Edge), box.Height * Edge / (Height - 2 * Edge));
    }

    public static void Draw(SKCanvas canvas, SKRect place, SKPaint paint) => canvas.DrawImage(s_Picture, place, s_Smooth, paint);
}
