using SkiaSharp;

namespace Tyrmoria.Engine;

enum StampKind { Icon, Control, Portrait, Figure }

/// <summary>What a stamp shows. Two equal keys are the same picture.</summary>
readonly record struct StampKey(StampKind Kind, string Name, float Width, float Height, SKColor Colour = default, int Variant = 0);

/// <summary>
/// Cache of still drawings as bitmaps, made when they are first drawn. When it is
/// full, the least recently used ones are removed. Only for the thread that draws.
/// </summary>
sealed class Stamps : IDisposable
{
    /// <summary>Size of the cache in bytes at 1280x720: enough for the pixels of more than twelve full windows. It grows with the window.</summary>
    const long Room = 48 << 20;
    const float LargestScale = 1.5f;

    sealed class Stamp(SKImage image)
    {
        public readonly SKImage Image = image;
        public long Used;
        public long Bytes => 4L * Image.Width * Image.Height;
    }

    readonly Dictionary<StampKey, Stamp> m_Stamps = [];
    SKPaint Paint => field ??= new();
    long m_Clock, m_Bytes, m_Limit = Room;

    /// <summary>Pixels for one unit of the picture: stamps are made exactly as large as they are shown.</summary>
    public float PixelScale
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            m_Limit = (long)(Room * MathF.Pow(MathF.Min(value, LargestScale), 2));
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
        Paint.Color = SKColors.White.Fade(alpha);
        SKRect place = SKRect.Create(box.Left - margin, box.Top - margin, stamp.Image.Width / PixelScale, stamp.Image.Height / PixelScale);
        canvas.DrawImage(stamp.Image, Snap(canvas, place), s_Linear, Paint);
    }

    /// <summary>Draws a control that looks the same everywhere between its two ends: one narrow bitmap serves every width, its middle is stretched.</summary>
    /// <param name="end">width of an end</param>
    public void DrawWide(SKCanvas canvas, in StampKey key, SKRect box, float margin, float end, float alpha, Action<SKCanvas, StampKey> draw)
    {
        const float Middle = 8;
        if (box.Width <= 2 * end + Middle)
        {
            Draw(canvas, key, box, margin, alpha, draw);
            return;
        }
        if (alpha <= 0 || box.Height < 1) return;
        StampKey narrow = key with { Width = 2 * end + Middle };
        if (!m_Stamps.TryGetValue(narrow, out Stamp? stamp)) stamp = Add(narrow, margin, draw);
        stamp.Used = ++m_Clock;
        Paint.Color = SKColors.White.Fade(alpha);
        // In whole pixels: otherwise the seam between two parts would show as a line.
        int cut = (int)((margin + end) * PixelScale), width = (int)MathF.Round((box.Width + 2 * margin) * PixelScale), height = stamp.Image.Height;
        SKRect place = Snap(canvas, SKRect.Create(box.Left - margin, box.Top - margin, width / PixelScale, height / PixelScale));
        float left = place.Left + cut / PixelScale, right = place.Right - cut / PixelScale;
        canvas.DrawImage(stamp.Image, new SKRect(0, 0, cut, height), new SKRect(place.Left, place.Top, left, place.Bottom), s_Linear, Paint);
        canvas.DrawImage(stamp.Image, new SKRect(cut, 0, cut + 1, height), new SKRect(left, place.Top, right, place.Bottom), s_Linear, Paint);
        canvas.DrawImage(stamp.Image, new SKRect(stamp.Image.Width - cut, 0, stamp.Image.Width, height),
            new SKRect(right, place.Top, place.Right, place.Bottom), s_Linear, Paint);
    }

    static readonly SKSamplingOptions s_Linear = new(SKFilterMode.Linear);

    /// <summary>A picture that lies between two pixels looks blurred, so one that stands still is moved to whole pixels.</summary>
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
        if (m_Bytes > m_Limit) GiveUpOldest();
        return stamp;
    }

    void GiveUpOldest()
    {
        foreach ((StampKey key, Stamp stamp) in m_Stamps.OrderBy(static pair => pair.Value.Used).ToArray())
        {
            if (m_Bytes < m_Limit * 3 / 4 || stamp.Used == 0) continue;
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
        Paint.Dispose();
    }
}
