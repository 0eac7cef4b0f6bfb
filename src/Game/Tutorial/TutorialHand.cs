using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>A pointing hand that presses again and again, or carries something from one place to another.</summary>
sealed class TutorialHand(SceneObject parent) : Widget("hand", parent)
{
    /// <summary>The moment of a beat in which the finger is down.</summary>
    const float HandDown = 0.5f, Beat = 1.15f;
    const float Large = 108, Swing = 20, Lean = 32, Sideways = 98, RingSeconds = 0.5f, RingSize = 34, DragSpeed = 576;

    /// <summary>How far the finger reaches over the edge of the target. It is so little that faces and words stay visible.</summary>
    const float Overlap = 2;

    const float HopSeconds = 0.6f, HopHeight = 34, Dot = 5, FromDotToDot = 24;

    /// <summary>The finger's tip in the drawing, as shares of its size from the middle.</summary>
    static readonly Vector2 s_Tip = new(-0.05f, -0.47f);

    static readonly SKPaint s_Ring = new() { IsAntialias = true, Style = SKPaintStyle.Stroke },
        s_Dots = new() { IsAntialias = true, StrokeCap = SKStrokeCap.Round };

    float m_Time, m_Hopping;

    /// <summary>The area that the finger points at, in units of the interface; null hides the hand.</summary>
    public SKRect? From { get; private set; }

    SKRect? m_To;

    /// <summary>The whole area that the hand passes over.</summary>
    public SKRect? Reach => From is { } from && m_To is { } to ? SKRect.Union(from, to) : From;

    public void Restart() => m_Time = m_Hopping = 0;

    /// <summary>Lets the hand jump twice to attract attention. Then it presses again.</summary>
    public void Hop() => (m_Time, m_Hopping) = (0, HopSeconds);

    /// <param name="to">the destination if the hand shows a drag, otherwise null</param>
    public void Point(SKRect? from, SKRect? to = null) => (From, m_To) = (from, to);

    public void Advance(float seconds)
    {
        m_Hopping = Math.Max(0, m_Hopping - seconds);
        m_Time += seconds;
        if (m_Time > Length) m_Time -= Length;
    }

    float Length => Beat + DragSeconds;

    float DragSeconds => From is { } from && m_To is { } to ? Vector2.Distance(Middle(from), Middle(to)) / DragSpeed : 0;

    static Vector2 Middle(SKRect area) => new(area.MidX, area.MidY);
    static Vector2 Beside(SKRect area) => new(area.Right - Overlap, area.MidY);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (From is not { } from) return;
        float drag = DragSeconds, sinceDown = m_Time - HandDown, carried = drag > 0 ? Math.Clamp(sinceDown / drag, 0, 1) : 0;
        (Vector2 at, float turn, bool isMirrored) = Touch(from);
        if (m_To is { } to)
        {
            Way(canvas, Middle(from), Middle(to), alpha);
            // The hand comes from the right, where the heroes look. From below it would cover the hero in the next sector.
            (at, turn, isMirrored) = (Vector2.Lerp(Beside(from), Beside(to), carried), -Sideways, false);
        }

        if (sinceDown > 0 && sinceDown < RingSeconds) Ring(canvas, at, sinceDown / RingSeconds, alpha);
        float lift = m_Time < HandDown ? 1 - Easing.At(Ease.InOutQuad, m_Time / HandDown) : sinceDown < drag ? 0
            : Easing.At(Ease.InOutQuad, Math.Min(1, (sinceDown - drag) / (Beat - HandDown)));
        canvas.Translate(at.X, at.Y - HopHeight * MathF.Abs(MathF.Sin(m_Hopping / HopSeconds * 2 * MathF.PI)));
        canvas.Scale(isMirrored ? -1 : 1, 1);
        canvas.RotateDegrees(turn);
        canvas.Translate(0, lift * Swing);
        canvas.Scale(1 - 0.08f * (1 - lift));
        canvas.Translate(-s_Tip.X * Large, -s_Tip.Y * Large);
        ArtLibrary.Shared.DrawIcon(canvas, "s_pointer", new SKRect(-Large / 2, -Large / 2, Large / 2, Large / 2), alpha);
    }

    /// <summary>
    /// Where the finger touches the target, and how the hand lies: below the target, otherwise beside it, and above it only if there is no other room.
    /// </summary>
    static (Vector2 At, float Turn, bool IsMirrored) Touch(SKRect area)
    {
        bool isMirrored = area.Right + Large / 2 > Interface.Size.X;
        float x = area.MidX + (isMirrored ? -1 : 1) * area.Width / 5;
        if (area.Bottom + Large <= Interface.Size.Y) return (new(x, area.Bottom - Overlap), -Lean, isMirrored);
        if (area.Right + Large <= Interface.Size.X) return (new(area.Right - Overlap, area.MidY), -Sideways, false);
        if (area.Left >= Large) return (new(area.Left + Overlap, area.MidY), -Sideways, true);
        return (new(x, area.Top + Overlap), 180 + Lean, isMirrored);
    }

    /// <summary>Draws a dotted arrow, so that the way can be seen while the hand is at its other end.</summary>
    static void Way(SKCanvas canvas, Vector2 from, Vector2 to, float alpha)
    {
        float length = Vector2.Distance(from, to);
        Vector2 step = (to - from) / Math.Max(length, 1), across = new(-step.Y, step.X);
        s_Dots.Color = Theme.Colour("gold").Fade(alpha);
        for (float far = FromDotToDot; far < length - FromDotToDot; far += FromDotToDot)
            canvas.DrawCircle(from.X + step.X * far, from.Y + step.Y * far, Dot, s_Dots);
        s_Dots.StrokeWidth = 2 * Dot;
        foreach (Vector2 wing in (ReadOnlySpan<Vector2>)[to - 20 * step + 16 * across, to - 20 * step - 16 * across])
            canvas.DrawLine(to.X, to.Y, wing.X, wing.Y, s_Dots);
    }

    static void Ring(SKCanvas canvas, Vector2 at, float share, float alpha)
    {
        s_Ring.StrokeWidth = 7 * (1 - share);
        s_Ring.Color = Theme.Colour("gold").Fade(alpha * (1 - share));
        canvas.DrawCircle(at.X, at.Y, RingSize * (0.3f + 0.7f * share), s_Ring);
    }
}
