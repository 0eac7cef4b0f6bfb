using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Places widgets side by side. Those with <see cref="Widget.Grow"/> share the
/// width that the others leave; if there is too little, texts get narrower.
/// </summary>
static class RowFlow
{
    public static Vector2 Measure(Box box, float room)
    {
        float width = 0, height = 0;
        int count = 0;
        Shares shares = new(box, room);
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true } child) continue;
            float own = shares.Of(child);
            height = MathF.Max(height, child.Measure(own).Y);
            width += float.IsFinite(own) ? own : child.Measure().X;
            count++;
        }
        return new Vector2(width + box.Gap * Math.Max(0, count - 1), height);
    }

    public static void Arrange(Box box, SKRect area)
    {
        Shares shares = new(box, area.Width);
        float total = 0;
        int count = 0;
        foreach (SceneObject item in box.Children)
            if (item is Widget { InLine: true } child) { total += shares.Of(child); count++; }
        (float x, float gap) = Spreads.Start(box.Spread, area.Left, area.Width - total, box.Gap, count);
        foreach (SceneObject item in box.Children)
        {
            if (item is not Widget { InLine: true } child) continue;
            float width = shares.Of(child);
            (float y, float height) = Spreads.Across(child.Self ?? box.Align ?? Align.Centre,
                area.Top, area.Height, child.Height.IsFill ? area.Height : child.Measure(width).Y);
            child.Arrange(x, y, width, height);
            x += width + gap;
        }
    }

    /// <summary>Divides the width among the children.</summary>
    readonly struct Shares
    {
        readonly float m_Room, m_ForGrowing, m_Narrowing;

        public Shares(Box box, float room)
        {
            m_Room = room;
            float taken = 0, soft = 0, grow = 0;
            int count = 0;
            foreach (SceneObject item in box.Children)
            {
                if (item is not Widget { InLine: true } child) continue;
                count++;
                if (child.Grow > 0) { grow += child.Grow; continue; }
                float own = child.Measure(room).X;
                taken += own;
                soft += own * child.GivesWay;
            }
            float left = room - taken - box.Gap * Math.Max(0, count - 1);
            m_Narrowing = left < 0 && soft > 0 ? MathF.Min(1, -left / soft) : 0;
            m_ForGrowing = grow > 0 && float.IsFinite(room) ? MathF.Max(0, left) / grow : float.NaN;
        }

        public float Of(Widget child)
        {
            if (child.Grow > 0) return float.IsNaN(m_ForGrowing) ? child.Measure().X : m_ForGrowing * child.Grow;
            float own = child.Measure(m_Room).X;
            return own - own * child.GivesWay * m_Narrowing;
        }
    }
}
