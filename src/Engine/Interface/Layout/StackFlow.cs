using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Places widgets on top of each other: each fills the area or hangs on an edge or corner of it.</summary>
static class StackFlow
{
    public static Vector2 Measure(Widget box, float room)
    {
        Vector2 size = default;
        foreach (SceneObject item in box.Children)
            if (item is Widget { ActiveSelf: true } child) size = Vector2.Max(size, child.Measure(room));
        return size;
    }

    public static void Arrange(Widget box, SKRect area)
    {
        foreach (SceneObject item in box.Children)
            if (item is Widget { InLine: true } child) child.Arrange(area.Left + child.Shift.X, area.Top + child.Shift.Y, area.Width, area.Height);
        Hang(box, area);
    }

    /// <summary>Places only the widgets that hang on an edge or corner.</summary>
    public static void Hang(Widget box, SKRect area)
    {
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { ActiveSelf: true, At: { } at } child) continue;
            Vector2 size = child.Measure(area.Width);
            // A fixed width is kept, even beyond the area: light reaches further than the thing that it shines on.
            if (!child.Width.IsFixed) size.X = MathF.Min(size.X, area.Width);
            if (child.Height.Of(area.Height) is { } height) size.Y = MathF.Min(height, child.MaxHeight);
            float x = at.HasFlag(Edges.Left) ? area.Left : at.HasFlag(Edges.Right) ? area.Right - size.X : area.MidX - size.X / 2;
            float y = at.HasFlag(Edges.Top) ? area.Top : at.HasFlag(Edges.Bottom) ? area.Bottom - size.Y : area.MidY - size.Y / 2;
            child.Arrange(x + child.Shift.X, y + child.Shift.Y, size.X, size.Y);
        }
    }
}
