using SkiaSharp;

namespace Tyrmoria.Engine;

enum StampKind { Icon, Control, Portrait, Figure }

/// <summary>What a stamp shows. Two equal keys are the same picture.</summary>
readonly record struct StampKey(StampKind Kind, string Name, float Width, float Height, SKColor Colour = default, int Variant = 0);

/// <summary>
/// Still drawings as ready bitmaps, made when they are first seen. Those that were not used for longest are given up
/// when the store is full. For the thread that draws.
/// </summary>
sealed class Stamps : IDisposable
{
    const long Limit = 96 << 20;

    sealed class Stamp(SKImage image)
    {
        public readonly SKImage Image = image;
        public long Used;
        public long Bytes => 4L * Image.Width * Image.Height;
    }

    readonly Dictionary<StampKey, Stamp> m_Stamps = [];
    readonly SKPaint m_Paint = new();
    long m_Clock, m_Bytes;

    /// <summary>Pixels for one unit of the picture: stamps are made exactly as large as they are shown.</summary>
    public float PixelScale
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Clear();
        }
    } = 1;

    /// <param name="margin">how far the drawing may reach out of its box: shadows, studs</param>
    /// <param name="draw">draws it with the box's upper left corner at 0,0</param>
    public void Draw(SKCanvas canvas, in StampKey key, SKRect box, float margin, float alpha, Action<SKCanvas, StampKey> draw)
    {
        if (alpha <= 0 || box.Width < 1 || box.Height < 1) return;
        if (!m_Stamps.TryGetValue(key, out Stamp? stamp)) stamp = Add(key, margin, draw);
        stamp.Used = ++m_Clock;
        m_Paint.Color = SKColors.White.Fade(alpha);
        SKRect place = SKRect.Create(box.Left - margin, box.Top - margin, stamp.Image.Width / PixelScale, stamp.Image.Height / PixelScale);
        canvas.DrawImage(stamp.Image, Snap(canvas, place), s_Linear, m_Paint);
    }

    static readonly SKSamplingOptions s_Linear = new(SKFilterMode.Linear);

    /// <summary>A picture that lies between two pixels looks soft, so one that stands still is moved onto them.</summary>
    SKRect Snap(SKCanvas canvas, SKRect place)
    {
        SKMatrix m = canvas.TotalMatrix;
        if (m.SkewX != 0 || m.SkewY != 0 || MathF.Abs(m.ScaleX - PixelScale) > 0.001f || MathF.Abs(m.ScaleY - PixelScale) > 0.001f) return place;
        float x = place.Left * m.ScaleX + m.TransX;
        float y = place.Top * m.ScaleY + m.TransY;
        place.Offset((MathF.Round(x) - x) / m.ScaleX, (MathF.Round(y) - y) / m.ScaleY);
        return place;
    }

    Stamp Add(in StampKey key, float margin, Action<SKCanvas, StampKey> draw)
    {
        SKImageInfo size = new((int)MathF.Ceiling((key.Width + 2 * margin) * PixelScale), (int)MathF.Ceiling((key.Height + 2 * margin) * PixelScale));
        using SKSurface surface = SKSurface.Create(size);
        surface.Canvas.Scale(PixelScale);
        surface.Canvas.Translate(margin, margin);
        draw(surface.Canvas, key);
        Stamp stamp = new(surface.Snapshot());
        m_Stamps[key] = stamp;
        m_Bytes += stamp.Bytes;
        if (m_Bytes > Limit) GiveUpOldest();
        return stamp;
    }

    void GiveUpOldest()
    {
        foreach ((StampKey key, Stamp stamp) in m_Stamps.OrderBy(static pair => pair.Value.Used).ToArray())
        {
            if (m_Bytes < Limit / 2 || stamp.Used == 0) continue;
            m_Bytes -= stamp.Bytes;
            m_Stamps.Remove(key);
            stamp.Image.Dispose();
        }
    }

    void Clear()
    {
        foreach (Stamp stamp in m_Stamps.Values) stamp.Image.Dispose();
        m_Stamps.Clear();
        m_Bytes = 0;
    }

    public void Dispose()
    {
        Clear();
        m_Paint.Dispose();
    }
}
