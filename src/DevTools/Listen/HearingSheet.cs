using SkiaSharp;
using Tyrmoria.Engine;
using Tyrmoria.Engine.Synthesis;

namespace Tyrmoria.DevTools;

/// <summary>Loudness over time with the places, and below it which pitches were heard: a strip for each two minutes.</summary>
static class HearingSheet
{
    const int Width = 1800, Curve = 110, Pitches = 130, Strip = Curve + Pitches + 14;
    const double StripSeconds = 120, Quietest = -60, Loudest = -5, Lowest = 40, Highest = 16000;
    static readonly SKColor s_Back = new(0x18, 0x14, 0x22), s_Edge = new(0x50, 0x48, 0x60), s_Line = new(0xff, 0xd0, 0x60), s_Text = SKColors.White;

    public static void Save(Hearing hearing, string pngFile)
    {
        int strips = (int)Math.Ceiling(hearing.Sound.Seconds / StripSeconds);
        using SKSurface picture = ArtCommand.NewPicture(Width, strips * Strip, s_Back);
        for (int strip = 0; strip < strips; strip++)
        {
            picture.Canvas.Save();
            picture.Canvas.Translate(0, strip * Strip);
            DrawStrip(picture.Canvas, hearing, strip * StripSeconds);
            picture.Canvas.Restore();
        }
        using SKImage image = picture.Snapshot();
        using SKData data = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(pngFile, data.ToArray());
    }

    static void DrawStrip(SKCanvas canvas, Hearing hearing, double start)
    {
        using SKPaint paint = new();
        foreach (Hearing.Visit visit in hearing.Visits)
        {
            float from = X((double)visit.From / StereoBuffer.Rate - start), to = X((double)visit.To / StereoBuffer.Rate - start);
            if (to < 0 || from > Width) continue;
            paint.Color = s_Edge;
            canvas.DrawLine(from, 0, from, Curve, paint);
            if (to - from > 30)
                SheetText.Draw(canvas, visit.Place, (Math.Max(0, from) + Math.Min(Width, to)) / 2, 13, 11, s_Text, Math.Min(Width, to) - Math.Max(0, from));
        }
        for (int level = -50; level < Loudest; level += 10)
        {
            paint.Color = s_Edge;
            canvas.DrawLine(0, Y(level), Width, Y(level), paint);
            SheetText.Draw(canvas, $"{level}", 12, Y(level) - 2, 9, s_Text);
        }
        const int Moment = 80;
        float before = Curve;
        for (int x = 0; x < Width; x++)
        {
            double at = start + x * StripSeconds / Width;
            int first = (int)(at * StereoBuffer.Rate / Loudness.Hop);
            if (first + Moment >= hearing.Power.Length) break;
            float y = Y(Loudness.Decibel(Loudness.Mean(hearing.Power.AsSpan(first, Moment))));
            paint.Color = s_Line;
            canvas.DrawLine(x - 1, before, x, y, paint);
            before = y;
            DrawPitches(canvas, paint, x, hearing.Spectrum((int)(at * StereoBuffer.Rate)));
        }
    }

    static void DrawPitches(SKCanvas canvas, SKPaint paint, int x, double[] spectrum)
    {
        for (int y = 0; y < Pitches; y++)
        {
            double low = HertzAt(y + 1), high = HertzAt(y), step = StereoBuffer.Rate / 2.0 / spectrum.Length, power = 0;
            for (int i = Math.Max(1, (int)(low / step)); i <= (int)(high / step); i++) power = Math.Max(power, spectrum[i]);
            double bright = Math.Clamp((10 * Math.Log10(power + 1e-12) + 20) / 70, 0, 1);
            paint.Color = SKColor.FromHsl((float)(270 - 230 * bright), 85, (float)(70 * bright));
            canvas.DrawPoint(x, Curve + y, paint);
        }
    }

    static double HertzAt(int y) => Highest * Math.Pow(Lowest / Highest, (double)y / Pitches);
    static float X(double seconds) => (float)(seconds / StripSeconds * Width);
    static float Y(double decibel) => (float)(Curve * Math.Clamp((Loudest - decibel) / (Loudest - Quietest), 0, 1));
}
