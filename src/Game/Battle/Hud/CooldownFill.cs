using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>The cooldown of an ultimate: a shade over the whole portrait that uncovers it clockwise.</summary>
sealed class CooldownFill : Behaviour
{
    /// <summary>The frame of the portrait isn't shaded, because its light says whether the mana is full.</summary>
    const float Frame = 7, Radius = 10;

    static readonly SKPaint s_Shade = new() { IsAntialias = true };
    static readonly SKPaint s_Hand = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 3, StrokeCap = SKStrokeCap.Round };

    readonly SKRoundRect m_Limits = new();

    /// <summary>The share of the cooldown that is left.</summary>
    public float Value { get; set; }

    protected override void OnCreated() => _ = new Drawn(Object, Paint);

    void Paint(SKCanvas canvas, SKRect area, float alpha)
    {
        if (Value <= 0) return;
        SKRect face = SKRect.Inflate(area, -Frame, -Frame);
        SKPoint middle = new(face.MidX, face.MidY);
        float reach = MathF.Sqrt(face.Width * face.Width + face.Height * face.Height) / 2, sweep = 360 * Math.Min(1, Value);
        int saved = canvas.Save();
        m_Limits.SetRect(face, Radius, Radius);
        canvas.ClipRoundRect(m_Limits, SKClipOperation.Intersect, true);
        s_Shade.Color = new SKColor(0x1e, 0x16, 0x44, (byte)(165 * alpha));
        canvas.DrawArc(new SKRect(middle.X - reach, middle.Y - reach, middle.X + reach, middle.Y + reach), 270 - sweep, sweep, true, s_Shade);
        s_Hand.Color = SKColors.White.WithAlpha((byte)(230 * alpha));
        (float sin, float cos) = MathF.SinCos((270 - sweep) * MathF.PI / 180);
        canvas.DrawLine(middle, new SKPoint(middle.X + cos * reach, middle.Y + sin * reach), s_Hand);
        canvas.RestoreToCount(saved);
    }

    protected override void OnDestroyed() => m_Limits.Dispose();
}
