using SkiaSharp;

namespace Tyrmoria.DevTools;

/// <summary>Captions on sheets.</summary>
static class SheetText
{
    static readonly SKTypeface s_Bold = SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", "Roboto-Bold.ttf"));

    public static void Draw(SKCanvas canvas, string text, float x, float y, float size, SKColor colour, float room = float.MaxValue)
    {
        using SKFont font = new(s_Bold, size) { Subpixel = true };
        float width = font.MeasureText(text);
        if (width > room) font.Size = size * room / width;
        using SKPaint paint = new()
        {
            IsAntialias = true, Color = new SKColor(0x24, 0x16, 0x3c), Style = SKPaintStyle.Stroke, StrokeWidth = size * 0.2f, StrokeJoin = SKStrokeJoin.Round
        };
        canvas.DrawText(text, x, y, SKTextAlign.Center, font, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = colour;
        canvas.DrawText(text, x, y, SKTextAlign.Center, font, paint);
    }
}
