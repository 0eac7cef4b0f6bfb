/*
 * Draws the layers of a value bar: the empty trough, the lost part, the coloured filling and the
 * ticks. Each layer takes its inner rectangle from TroughOf, so pictures made with the same box
 * fit on each other, and Room gives callers the same left edge and width for cutting them off.
 */
using SkiaSharp;
using static Tyrmoria.Engine.KitBrush;

namespace Tyrmoria.Engine;

/// <summary>A bar is several pictures of the same size that lie on each other, each cut off at its own value.</summary>
static class KitBars
{
    /// <summary>
    /// The border is 18% of the height but at most 3: a height of 10 gives 1.8, a height of 20
    /// gives 3.
    /// </summary>
    static SKRect TroughOf(SKRect box) => Inner(box, MathF.Min(3, box.Height * 0.18f));

    /// <summary>The part of the bar that a value can fill.</summary>
    public static (float Left, float Width) Room(SKRect box)
    {
        SKRect trough = TroughOf(box);
        return (trough.Left, trough.Width);
    }

    public static void Trough(KitBrush b, SKRect box)
    {
        // Too big for the smaller trough, but Skia cuts a radius down to half the side, so the
        // ends stay round.
        float radius = box.Height / 2;
        b.Round(box, radius, b.Fill(b.Ink));
        SKRect trough = TroughOf(box);
        b.Round(trough, radius, b.Gradient(trough, new SKColor(0x1c, 0x12, 0x34), new SKColor(0x4a, 0x3f, 0x78)));
    }

    public static void Lost(KitBrush b, SKRect box) => b.Round(TroughOf(box), box.Height / 2, b.Fill(new SKColor(0xff, 0xf0, 0xd0)));

    public static void Filled(KitBrush b, SKRect box, SKColor colour)
    {
        SKRect trough = TroughOf(box);
        b.Round(trough, box.Height / 2, b.Gradient(trough, colour.Step(0.7f), colour, colour.Step(-0.9f)));
        SKRect gloss = SKRect.Create(trough.Left + 3, trough.Top + trough.Height * 0.12f, trough.Width - 6, trough.Height * 0.26f);
        b.Round(gloss, 3, b.Fill(SKColors.White.Fade(0.45f)));
    }

    public static void Ticks(KitBrush b, SKRect box, int ticks)
    {
        SKRect trough = TroughOf(box);
        // Only the inner borders get a line: 4 ticks draw three, at 1/4, 2/4 and 3/4, while 1 or 0
        // draw none.
        for (int i = 1; i < ticks; i++)
        {
            float x = trough.Left + trough.Width * i / ticks;
            b.Canvas.DrawLine(x, trough.Top, x, trough.Bottom, b.Line(b.Ink.Fade(0.45f), 1.3f));
        }
    }
}
