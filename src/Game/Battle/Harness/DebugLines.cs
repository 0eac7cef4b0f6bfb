/*
 * Collects coloured lines from static calls and paints them over the field until their time is up.
 * The constructor registers the view in s_Open, where Line finds it; Outline and Circle break
 * their shapes down into calls of Line. Draw paints the list and then drops expired lines.
 */
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Lines over the field for developers, with the outline of the field. Without this view nothing is drawn.</summary>
sealed class DebugLines : Node
{
    const int Corners = 40;

    readonly record struct Item(Vector2 From, Vector2 To, SKColor Colour, double Until);

    static DebugLines? s_Open;

    readonly SKPaint m_Paint = new() { IsAntialias = true, StrokeWidth = 2.5f };
    readonly List<Item> m_Items = [];

    public DebugLines(FieldLayers layers) : base("debug lines", layers.Texts) => s_Open = this;

    /// <summary>
    /// The ends are converted to picture coordinates at once, so a line stays where it was when it
    /// was added.
    /// </summary>
    public static void Line(Vector3D from, Vector3D to, SKColor colour, float seconds) =>
        s_Open?.m_Items.Add(new(Field.ToPicture(from), Field.ToPicture(to), colour, GameTime.Time + seconds));

    /// <summary>A closed outline through all corners.</summary>
    public static void Outline(ReadOnlySpan<Vector3D> corners, SKColor colour, float seconds)
    {
        // The remainder leads the last corner back to the first: with four corners, 3 is joined to
        // 0.
        for (int i = 0; i < corners.Length; i++) Line(corners[i], corners[(i + 1) % corners.Length], colour, seconds);
    }

    /// <summary>A circle on the ground.</summary>
    public static void Circle(Vector3D centre, float radius, SKColor colour, float seconds)
    {
        Span<Vector3D> corners = stackalloc Vector3D[Corners];
        for (int i = 0; i < Corners; i++) corners[i] = centre + Turned(radius, 0, i * 360f / Corners);
        Outline(corners, colour, seconds);
    }

    /// <summary>A vector on the ground, turned by these degrees.</summary>
    public static Vector3D Turned(float x, float z, float degrees)
    {
        (float sin, float cos) = MathF.SinCos(degrees * MathUtils.Deg2Rad);
        // Turns from x towards z: (1, 0) by 90 degrees gives (0, 1). The height of the result is
        // 0.
        return new(x * cos - z * sin, 0, x * sin + z * cos);
    }

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        const float X = BattleConstants.FieldHalfWidth, Z = BattleConstants.FieldHalfHeight;
        // Added anew for each frame, and before the loop, because the list must not change while
        // it is enumerated.
        Outline([new(-X, 0, -Z), new(X, 0, -Z), new(X, 0, Z), new(-X, 0, Z)], SKColors.Black, 0);
        foreach (Item line in m_Items)
        {
            m_Paint.Color = line.Colour.Fade(alpha);
            canvas.DrawLine(line.From.X, line.From.Y, line.To.X, line.To.Y, m_Paint);
        }
        // Removal comes after painting, so even a line of 0 seconds is seen for one frame.
        m_Items.RemoveAll(static line => line.Until <= GameTime.Time);
    }

    protected override void OnDestroyed()
    {
        m_Paint.Dispose();
        // A newer view may have registered since; it must stay registered.
        if (s_Open == this) s_Open = null;
    }
}
