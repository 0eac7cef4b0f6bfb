using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The parts of a window that are painted anew: a few boxes, which may lie over each other a little.</summary>
public sealed class Patches(int width, int height)
{
    /// <summary>What it costs to paint another box, in pixels.</summary>
    const int BoxCost = 4000;

    readonly List<SKRectI> m_Boxes = [];

    public IReadOnlyList<SKRectI> Boxes => m_Boxes;

    public bool Fit(int w, int h) => (w, h) == (width, height);

    public void Clear() => m_Boxes.Clear();

    public void AddAll()
    {
        m_Boxes.Clear();
        m_Boxes.Add(new SKRectI(0, 0, width, height));
    }

    /// <summary>Adds a box, and joins it with others wherever that is cheaper than painting both.</summary>
    public void Add(SKRectI box)
    {
        box = new SKRectI(Math.Max(box.Left, 0), Math.Max(box.Top, 0), Math.Min(box.Right, width), Math.Min(box.Bottom, height));
        if (box.Width <= 0 || box.Height <= 0) return;
        for (int i = 0; i < m_Boxes.Count; i++)
        {
            SKRectI both = SKRectI.Union(m_Boxes[i], box);
            if (Area(both) > Area(m_Boxes[i]) + Area(box) + BoxCost) continue;
            box = both;
            m_Boxes.RemoveAt(i);
            i = -1;
        }
        m_Boxes.Add(box);
    }

    /// <summary>The boxes' share of the window; it may be more than 1 if they overlap.</summary>
    public float Share
    {
        get
        {
            int area = 0;
            foreach (SKRectI box in m_Boxes) area += Area(box);
            return (float)area / (width * height);
        }
    }

    static int Area(SKRectI box) => box.Width * box.Height;
}
