using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Shapes that are made from shapes.</summary>
static class Paths
{
    public static SKPath Polygon(params ReadOnlySpan<SKPoint> corners)
    {
        using SKPathBuilder path = new();
        path.AddPoly(corners.ToArray(), true);
        return path.Detach();
    }

    public static SKPath Ellipse(SKRect box)
    {
        using SKPathBuilder path = new();
        path.AddOval(box);
        return path.Detach();
    }

    /// <summary>What remains of a shape when a moved copy of itself is taken away: its edge on one side.</summary>
    public static SKPath MinusMoved(SKPath path, float x, float y)
    {
        using SKPath moved = Moved(path, SKMatrix.CreateTranslation(x, y));
        return path.Op(moved, SKPathOp.Difference) ?? new SKPath();
    }

    public static SKPath Moved(SKPath path, in SKMatrix place)
    {
        SKPath moved = new(path);
        moved.Transform(place);
        return moved;
    }

    public static SKPath Common(SKPath path, SKPath with) => path.Op(with, SKPathOp.Intersect) ?? new SKPath();

    /// <summary>One outline around all of them.</summary>
    public static SKPath Joined(IEnumerable<SKPath> paths)
    {
        SKPath joined = new();
        foreach (SKPath path in paths)
        {
            using SKPath simple = new();
            path.Simplify(simple);
            joined = joined.Op(simple, SKPathOp.Union) ?? joined;
        }
        return joined;
    }

    /// <summary>The area that a line of this width covers.</summary>
    public static SKPath Stroked(SKPath path, float width)
    {
        using SKPaint paint = Paints.Round();
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = width;
        return paint.GetFillPath(path) ?? new SKPath();
    }
}

static class Paints
{
    static readonly System.Collections.Concurrent.ConcurrentDictionary<float, SKMaskFilter> s_Blurs = new();

    public static SKPaint Round() => new()
    {
        IsAntialias = true,
        StrokeCap = SKStrokeCap.Round,
        StrokeJoin = SKStrokeJoin.Round,
    };

    /// <summary>There are a handful of softnesses in the whole game; each is made once.</summary>
    public static SKMaskFilter Blur(float softness) =>
        s_Blurs.GetOrAdd(softness, static softness => SKMaskFilter.CreateBlur(SKBlurStyle.Normal, softness));
}
