using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Covers the round sign of an ability that isn't ready yet, and gives it free clockwise.</summary>
sealed class CooldownFill : Behaviour
{
    static readonly SKPaint s_Paint = new() { IsAntialias = true };

    /// <summary>The share of the time that is left.</summary>
    public float Value { get; set; }

    protected override void OnCreated() => _ = new Drawn(Object, Paint);

    void Paint(SKCanvas canvas, SKRect area, float alpha)
    {
        if (Value <= 0) return;
        s_Paint.Color = new SKColor(0x1e, 0x16, 0x44, (byte)(205 * alpha));
        float sweep = 360 * Math.Min(1, Value);
        canvas.DrawArc(area, 270 - sweep, sweep, true, s_Paint);
    }
}
