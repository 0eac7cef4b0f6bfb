using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Covers an ability that isn't ready yet, and gives it free clockwise.</summary>
sealed class CooldownFill : Behaviour
{
    const float Radius = 9;

    static readonly SKPaint s_Paint = new() { IsAntialias = true };
    readonly SKRoundRect m_Limits = new();

    /// <summary>The share of the time that is left.</summary>
    public float Value { get; set; }

    protected override void OnCreated() => _ = new Drawn(Object, Paint);

    void Paint(SKCanvas canvas, SKRect area, float alpha)
    {
        if (Value <= 0) return;
        m_Limits.SetRect(area, Radius, Radius);
        canvas.ClipRoundRect(m_Limits, SKClipOperation.Intersect, true);
        s_Paint.Color = new SKColor(0x1e, 0x16, 0x44, (byte)(180 * alpha));
        float sweep = 360 * Math.Min(1, Value);
        canvas.DrawArc(SKRect.Inflate(area, area.Width, area.Height), 270 - sweep, sweep, true, s_Paint);
    }

    protected override void OnDestroyed() => m_Limits.Dispose();
}
