/*
 * Draws the current geometry test from above and lets its handles be dragged. A press picks the
 * nearest handle and each drag writes the pointer's place, turned into field units, to it. Paint
 * draws the grid, then lets the test draw through Line, Circle and the other helpers, then puts
 * the handles on top. The helpers use the canvas and alpha that Paint has stored, so they may be
 * called only from within GeometryTest.Draw.
 */
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Something on the sketch that can be dragged.</summary>
sealed class Handle(string name, float x, float z)
{
    public string Name => name;
    public Vector3D At { get; set; } = new(x, 0, z);
}

/// <summary>The battlefield from above, in its own units: x to the right, z away from the viewer.</summary>
sealed class Sketch : Widget, IPointerDownHandler, IDragHandler
{
    const float Across = 22, HandleRadius = 0.24f;

    static readonly SKColor s_Ground = new(0x2a, 0x24, 0x4c), s_Grid = new(0x3c, 0x35, 0x66);

    /// <summary>
    /// Shared by all strokes, so each helper sets colour and width before it draws.
    /// </summary>
    readonly SKPaint m_Paint = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeCap = SKStrokeCap.Round };
    readonly Dictionary<Handle, Label> m_Names = [];
    SKCanvas m_Canvas = null!;
    float m_Alpha;
    Handle? m_Held;

    public GeometryTest? Test
    {
        get;
        set
        {
            // Paint looks up a label for each handle in m_Names, so a test must go on returning
            // the same Handle objects that it returns here.
            field = value;
            foreach (Label name in m_Names.Values) name.DestroyNow();
            m_Names.Clear();
            foreach (Handle handle in value?.Handles ?? [])
                m_Names[handle] = new Label("name", this) { Text = handle.Name, Style = "small", At = Edges.Top | Edges.Left };
        }
    }

    /// <summary>
    /// Pixels per field unit, from the width alone: 800 / 22 is about 36.4. The height only decides
    /// how much of z is visible.
    /// </summary>
    float Unit => Size.X / Across;

    /// <summary>
    /// The field's origin is the middle of the picture, and z is negated because y grows downwards.
    /// At 800 x 460, the point x = 1, z = 2 lands at about (436, 157).
    /// </summary>
    Vector2 ToPicture(Vector3D at) => new(Size.X / 2 + at.X * Unit, Size.Y / 2 - at.Z * Unit);

    Vector3D ToField(PointerEvent pointer)
    {
        // The pointer comes in window coordinates, so the widget's own transform is undone first;
        // the next lines then reverse ToPicture.
        Matrix3x2.Invert(WorldMatrix, out Matrix3x2 back);
        Vector2 at = Vector2.Transform(pointer.Position, back);
        return new((at.X - Size.X / 2) / Unit, 0, (Size.Y / 2 - at.Y) / Unit);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        Vector3D at = ToField(pointer);
        // There is no limit to the distance: a press anywhere takes the nearest handle, which then
        // jumps to the pointer. Without handles nothing is held.
        m_Held = Test?.Handles.MinBy(handle => Vector3D.DistanceSqrt(handle.At, at));
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (m_Held is { } held) held.At = ToField(pointer);
    }

    protected override Vector2 MeasureContents(float room) => new(800, 460);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        (m_Canvas, m_Alpha) = (canvas, alpha);
        int saved = canvas.Save();
        canvas.ClipRoundRect(new SKRoundRect(Area, 12), antialias: true);
        canvas.DrawColor(s_Ground.Fade(alpha));
        // Runs from -11 to 11, one line per unit. The lines are longer than the field, and the
        // clip cuts them off.
        for (int x = (int)-Across / 2; x <= Across / 2; x++) Stroke(new(x, 0, -Across), new(x, 0, Across), s_Grid, 1);
        for (int z = (int)-Across / 2; z <= Across / 2; z++) Stroke(new(-Across, 0, z), new(Across, 0, z), s_Grid, 1);
        Test?.Draw(this);
        foreach (Handle handle in Test?.Handles ?? [])
        {
            Circle(handle.At, HandleRadius, SKColors.White);
            // Handles may have moved since the last frame, so the names follow them here, a little
            // to the right and above.
            m_Names[handle].Offset = ToPicture(handle.At) + new Vector2(10, -26);
        }
        canvas.RestoreToCount(saved);
    }

    public void Line(Vector3D from, Vector3D to, SKColor colour) => Stroke(from, to, colour, 2.5f);

    void Stroke(Vector3D from, Vector3D to, SKColor colour, float width)
    {
        (Vector2 a, Vector2 b) = (ToPicture(from), ToPicture(to));
        (m_Paint.Color, m_Paint.StrokeWidth) = (colour.Fade(m_Alpha), width);
        m_Canvas.DrawLine(a.X, a.Y, b.X, b.Y, m_Paint);
    }

    public void Circle(Vector3D centre, float radius, SKColor colour)
    {
        Vector2 at = ToPicture(centre);
        (m_Paint.Color, m_Paint.StrokeWidth) = (colour.Fade(m_Alpha), 2.5f);
        m_Canvas.DrawCircle(at.X, at.Y, radius * Unit, m_Paint);
    }

    /// <summary>Connects the corners, and the last one with the first.</summary>
    public void Outline(ReadOnlySpan<Vector3D> corners, SKColor colour)
    {
        // The remainder closes the shape: with four corners, i = 3 leads back to corner 0. An
        // empty span draws nothing.
        for (int i = 0; i < corners.Length; i++) Line(corners[i], corners[(i + 1) % corners.Length], colour);
    }

    public void Box(Vector3D centre, float halfWidth, float halfHeight, SKColor colour) => Outline(
    [
        centre + new Vector3D(-halfWidth, 0, -halfHeight), centre + new Vector3D(halfWidth, 0, -halfHeight),
        centre + new Vector3D(halfWidth, 0, halfHeight), centre + new Vector3D(-halfWidth, 0, halfHeight),
    ], colour);

    public void Arrow(Vector3D from, Vector3D to, SKColor colour)
    {
        const float Head = 0.25f;
        Line(from, to, colour);
        Vector3D way = (to - from).Normalize();
        // Turning the direction by 200 and 160 degrees points it backwards, 20 degrees to either
        // side of the shaft.
        foreach (float degrees in (ReadOnlySpan<float>)[200, 160]) Line(to, to + Turned(way.X, way.Z, degrees) * Head, colour);
    }

    /// <summary>
    /// Turns a direction anticlockwise as seen on the sketch: x = 1, z = 0 by 90 degrees gives x =
    /// 0, z = 1. The length stays the same.
    /// </summary>
    public static Vector3D Turned(float x, float z, float degrees)
    {
        (float sin, float cos) = MathF.SinCos(degrees * MathUtils.Deg2Rad);
        return new(x * cos - z * sin, 0, x * sin + z * cos);
    }

    protected override void OnDestroyed() => m_Paint.Dispose();
}
