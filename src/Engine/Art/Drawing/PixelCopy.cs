using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Draws bitmaps pixel by pixel where their pixels are as large as the screen's: sharper, and several times as fast without a GPU.</summary>
static class PixelCopy
{
    static readonly SKSamplingOptions s_Exact = new(SKFilterMode.Nearest);
    static readonly SKSamplingOptions s_Smooth = new(SKFilterMode.Linear);

    /// <summary>
    /// Whether even slowly gliding pictures move by whole pixels. With a graphics card they glide
    /// smoothly; where the CPU draws, a smoothly gliding castle would take ten times as long.
    /// </summary>
    public static bool AlsoInMotion { get; set; }

    /// <param name="corner">of the bitmap, in units of the canvas</param>
    /// <param name="scale">pixels of the bitmap for one such unit</param>
    public static void Draw(SKCanvas canvas, SKImage image, SKPoint corner, float scale, SKPaint paint) =>
        Draw(canvas, image, new SKSizeI(image.Width, image.Height), corner, scale, paint);

    /// <param name="size">of the part that is drawn, from the bitmap's upper left corner</param>
    public static void Draw(SKCanvas canvas, SKImage image, SKSizeI size, SKPoint corner, float scale, SKPaint paint)
    {
        SKMatrix m = canvas.TotalMatrix;
        SKRect part = SKRect.Create(size.Width, size.Height);
        // A difference of half a pixel over the whole bitmap vanishes in the rounding anyway.
        float most = 0.5f / Math.Max(size.Width, size.Height);
        if (m.SkewX == 0 && m.SkewY == 0 && MathF.Abs(MathF.Abs(m.ScaleX) / scale - 1) <= most && MathF.Abs(m.ScaleY / scale - 1) <= most)
        {
            int saved = canvas.Save();
            SKPoint at = m.MapPoint(corner);
            canvas.SetMatrix(new SKMatrix(MathF.Sign(m.ScaleX), 0, MathF.Round(at.X), 0, 1, MathF.Round(at.Y), 0, 0, 1));
            canvas.DrawImage(image, part, part, s_Exact, paint);
            canvas.RestoreToCount(saved);
        }
        else canvas.DrawImage(image, part, SKRect.Create(corner.X, corner.Y, size.Width / scale, size.Height / scale), s_Smooth, paint);
    }
}
