using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>One below another. Who grows shares the height that the others leave.</summary>
static class ColumnFlow
{
    public static Vector2 Measure(Box box, float room)
    {
        Vector2 size = default;
        int count = 0;
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true } child) continue;
            Vector2 own = child.Measure(room);
            size = new Vector2(MathF.Max(size.X, own.X), size.Y + own.Y);
            count++;
        }
        return size with { Y = size.Y + box.Gap * Math.Max(0, count - 1) };
    }

    public static void Arrange(Box box, SKRect area)
    {
        float taken = 0, grow = 0;
        int count = 0;
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true } child) continue;
            count++;
            if (child.Grow > 0) grow += child.Grow;
            else taken += child.Measure(area.Width).Y;
        }
        float left = area.Height - taken;
        (float y, float gap) = grow > 0 ? (area.Top, box.Gap) : Spreads.Start(box.Spread, area.Top, left, box.Gap, count);
        float share = grow > 0 ? MathF.Max(0, left - box.Gap * (count - 1)) / grow : 0;
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true } child) continue;
            Vector2 own = child.Measure(area.Width);
            float height = child.Grow > 0 ? share * child.Grow : own.Y;
            (float x, float width) = Spreads.Across(child.Self ?? box.Align ?? Align.Fill, area.Left, area.Width, own.X);
            child.Arrange(x, y, MathF.Min(width, child.MaxWidth), height);
            y += height + gap;
        }
    }
}
