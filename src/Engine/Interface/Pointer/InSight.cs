using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The places on the screen where something can be pressed or read now, for widgets that must not cover them.</summary>
public sealed class InSight
{
    /// <summary>Clickable widgets that take more than this share of the window may be covered: the player can press them at another place.</summary>
    const float LargestShare = 0.25f;

    readonly List<SKRect> m_Presses = [], m_Texts = [];
    readonly SKRect m_Window = SKRect.Create(Interface.Size.X, Interface.Size.Y);

    InSight() { }

    public static InSight Now(Widget without)
    {
        InSight seen = new();
        List<Canvas> sheets = Interface.Sheets;
        for (int i = sheets.Count - 1; i >= 0; i--)
            if (sheets[i] != without && sheets[i].ActiveInTree && !seen.Add(sheets[i], seen.m_Window, isSheet: true)) break;
        return seen;
    }

    /// <summary>How much of what can be pressed, and of what can be read, lies under a rectangle.</summary>
    public (float Presses, float Texts) Under(SKRect box) => (Shared(m_Presses, box), Shared(m_Texts, box));

    static float Shared(List<SKRect> all, SKRect box)
    {
        float area = 0;
        foreach (SKRect one in all)
            area += MathF.Max(0, MathF.Min(one.Right, box.Right) - MathF.Max(one.Left, box.Left))
                * MathF.Max(0, MathF.Min(one.Bottom, box.Bottom) - MathF.Max(one.Top, box.Top));
        return area;
    }

    /// <summary>Adds a node and its children, from the uppermost to the lowest. Returns false if nothing below can be pressed.</summary>
    bool Add(Node node, SKRect room, bool isSheet = false)
    {
        if (!node.ActiveSelf || node.Alpha <= 0 || (node is Canvas && !isSheet)) return true;
        Widget? widget = node as Widget;
        SKRect inside = room;
        if (widget?.Mask is { } mask)
        {
            mask = Placed(widget, mask);
            if (!mask.IntersectsWith(room)) return true;
            inside.Intersect(mask);
        }
        IReadOnlyList<Node> children = node.ChildrenAsDrawn;
        for (int i = children.Count - 1; i >= 0; i--)
            if (!Add(children[i], inside)) return false;
        if (widget is null) return true;
        SKRect box = widget.WorldBox;
        if (!box.IntersectsWith(room)) return true;
        box.Intersect(room);
        bool isLarge = box.Width * box.Height > m_Window.Width * m_Window.Height * LargestShare;
        if (!isLarge && Pointers.IsClicked(widget)) m_Presses.Add(box);
        else if (widget is Label { Text.Length: > 0 }) m_Texts.Add(box);
        return !(widget.TakesHits && box.Contains(m_Window));
    }

    static SKRect Placed(Widget widget, SKRect part)
    {
        Vector2 from = Vector2.Transform(new(part.Left, part.Top), widget.WorldMatrix),
            to = Vector2.Transform(new(part.Right, part.Bottom), widget.WorldMatrix);
        return new SKRect(from.X, from.Y, to.X, to.Y);
    }
}
