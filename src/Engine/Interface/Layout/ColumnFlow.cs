using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Places widgets below each other. Those with <see cref="Widget.Grow"/> share the height that the others leave.</summary>
static class ColumnFlow
{
    public static Vector2 Measure(Box box, float room)
    {
        Vector2 size = default;
        int count = 0;
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true, SpareHeight: 0 } child) continue;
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
        Widget? spare = null;
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true } child) continue;
            if (child.SpareHeight > 0) { spare = child; continue; }
            count++;
            if (child.Grow > 0) grow += child.Grow;
            else taken += child.Measure(area.Width).Y;
        }
        float left = area.Height - taken;
        (float y, float gap) = grow > 0 ? (area.Top, box.Gap) : Spreads.Start(box.Spread, area.Top, left, box.Gap, count);
        float share = grow > 0 ? MathF.Max(0, left - box.Gap * (count - 1)) / grow : 0;
        float over = spare is null ? 0 : Over(box, left - box.Gap * count, share);
        bool isTall = spare is not null && over >= spare.SpareHeight;
        if (isTall) (y, gap) = (area.Top, box.Gap);
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true } child) continue;
            if (child.SpareHeight > 0 && (child != spare || !isTall))
            {
                child.Arrange(area.Left, y, area.Width, 0);
                continue;
            }
            Vector2 own = child.Measure(area.Width);
            float height = child == spare ? over : child.Grow == 0 ? own.Y : isTall ? MathF.Min(share * child.Grow, child.MaxHeight) : share * child.Grow;
            (float x, float width) = Spreads.Across(child.Self ?? box.Align ?? Align.Fill, area.Left, area.Width, own.X);
            child.Arrange(x, y, MathF.Min(width, child.MaxWidth), height);
            y += height + gap;
        }
    }

    /// <summary>The height that remains when all growing widgets have their maximum height.</summary>
    static float Over(Box box, float left, float share)
    {
        foreach (SceneObject item in box.Children)
            if (item is Widget { InLine: true, SpareHeight: 0, Grow: > 0 } child) left -= MathF.Min(share * child.Grow, child.MaxHeight);
        return left;
    }
}
