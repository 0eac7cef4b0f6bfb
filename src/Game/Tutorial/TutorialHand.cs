using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>A pointing hand that presses again and again, or carries something from one place to another.</summary>
sealed class TutorialHand(SceneObject parent) : Widget("hand", parent)
{
    /// <summary>The moment of a beat in which the finger is down.</summary>
    const float HandDown = 0.5f, Beat = 1.15f;
    const float Large = 108, Swing = 20, Lean = 32, RingSeconds = 0.5f, RingSize = 34, DragSpeed = 576;

    /// <summary>From this width on, a button at the lower edge is touched from its side: above it there are often numbers to watch.</summary>
    const float Wide = 160, Sideways = 98, FromEdge = 30;

    /// <summary>From this width on, the hand lies on the button itself, beside its words, and leaves the neighbour alone.</summary>
    const float VeryWide = 280, FromWords = 64;

    /// <summary>The finger's tip in the drawing, as shares of its size from the middle.</summary>
    static readonly Vector2 s_Tip = new(-0.05f, -0.47f);

    static readonly SKPaint s_Ring = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };

    float m_Time;

    /// <summary>Where the finger points, in units of the interface; none: nothing is seen.</summary>
    public SKRect? From { get; private set; }

    SKRect? m_To;

    /// <summary>All that it passes over.</summary>
    public SKRect? Reach => From is { } from && m_To is { } to ? SKRect.Union(from, to) : From;

    public void Restart() => m_Time = 0;

    /// <param name="to">where it drags what it has taken, if it does</param>
    public void Point(SKRect? from, SKRect? to = null) => (From, m_To) = (from, to);

    public void Advance(float seconds)
    {
        m_Time += seconds;
        if (m_Time > Length) m_Time -= Length;
    }

    float Length => Beat + DragSeconds;

    float DragSeconds => From is { } from && m_To is { } to ? Vector2.Distance(Middle(from), Middle(to)) / DragSpeed : 0;

    static Vector2 Middle(SKRect area) => new(area.MidX, area.MidY);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (From is not { } from) return;
        float drag = DragSeconds, sinceDown = m_Time - HandDown, carried = drag > 0 ? Math.Clamp(sinceDown / drag, 0, 1) : 0;
        Vector2 at = Middle(from), side = CornerOf(from);
        bool liesOnItsSide = m_To is null && side.Y < 0 && from.Width >= Wide;
        if (m_To is { } to) at = Vector2.Lerp(at, Middle(to), carried);
        else if (liesOnItsSide) at.X += side.X * (from.Width >= VeryWide ? FromWords : from.Width / 2 - FromEdge);
        else at += side * Vector2.Min(new Vector2(from.Width * 0.3f, from.Height * 0.25f), new Vector2(48, 24));

        if (sinceDown > 0 && sinceDown < RingSeconds) Ring(canvas, at, sinceDown / RingSeconds, alpha);
        float lift = m_Time < HandDown ? 1 - Easing.At(Ease.InOutQuad, m_Time / HandDown) : sinceDown < drag ? 0 : Easing.At(Ease.InOutQuad, Math.Min(1, (sinceDown - drag) / (Beat - HandDown)));
        canvas.Translate(at.X, at.Y);
        canvas.Scale(side.X < 0 ? -1 : 1, 1);
        canvas.RotateDegrees(liesOnItsSide ? -Sideways : side.Y < 0 ? 180 + Lean : -Lean);
        canvas.Translate(0, lift * Swing);
        canvas.Scale(1 - 0.08f * (1 - lift));
        canvas.Translate(-s_Tip.X * Large, -s_Tip.Y * Large);
        ArtLibrary.Shared.DrawIcon(canvas, "s_pointer", new SKRect(-Large / 2, -Large / 2, Large / 2, Large / 2), alpha);
    }

    /// <summary>The corner from which the hand comes: lower right, unless the window ends there.</summary>
    static Vector2 CornerOf(SKRect area) => new(
        MathF.Max(area.MidX, area.Right - FromEdge) + Large > Interface.Size.X ? -1 : 1,
        area.MidY + Large > Interface.Size.Y ? -1 : 1);

    static void Ring(SKCanvas canvas, Vector2 at, float share, float alpha)
    {
        s_Ring.StrokeWidth = 7 * (1 - share);
        s_Ring.Color = Theme.Colour("gold").Fade(alpha * (1 - share));
        canvas.DrawCircle(at.X, at.Y, RingSize * (0.3f + 0.7f * share), s_Ring);
    }
}
