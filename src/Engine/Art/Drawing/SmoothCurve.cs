/*
 * Builds Skia paths out of cubic segments that pass through every given point. Closed and Open
 * both go through Append, which adds one segment per pair of neighbours. Each segment takes its
 * handles from the tangents at its two ends, so neighbouring segments meet without a kink unless
 * their shared point is a corner.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

readonly record struct CurvePoint(float X, float Y, bool Corner = false)
{
    public SKPoint At => new(X, Y);
}

/// <summary>The curve through the points of a drawn shape: smooth, except at corners; straight between two corners.</summary>
static class SmoothCurve
{
    public static SKPath Closed(IReadOnlyList<CurvePoint> points)
    {
        using SKPathBuilder path = new();
        Append(path, points, closed: true);
        return path.Detach();
    }

    public static SKPath Open(IReadOnlyList<CurvePoint> points)
    {
        using SKPathBuilder path = new();
        Append(path, points, closed: false);
        return path.Detach();
    }

    public static void Append(SKPathBuilder path, IReadOnlyList<CurvePoint> points, bool closed)
    {
        // Fewer than two points add nothing, so Closed and Open then return an empty path.
        if (points.Count < 2) return;
        path.MoveTo(points[0].At);
        // Four points make four segments when closed, the last one leading back to the first
        // point, and three when open.
        int segments = closed ? points.Count : points.Count - 1;
        for (int i = 0; i < segments; i++) AppendSegment(path, points, i, closed);
        if (closed) path.Close();
    }

    static void AppendSegment(SKPathBuilder path, IReadOnlyList<CurvePoint> points, int i, bool closed)
    {
        SKPoint from = Point(points, i);
        SKPoint to = Point(points, i + 1);
        bool cornerFrom = IsCorner(points, i, closed);
        bool cornerTo = IsCorner(points, i + 1, closed);
        if (cornerFrom && cornerTo)
        {
            path.LineTo(to);
            return;
        }
        float handle = (to - from).Length * 0.37f;
        SKPoint leave = from + Scaled(Tangent(points, i), handle);
        SKPoint arrive = to - Scaled(Tangent(points, i + 1), handle);
        // A corner has no direction of its own: its handle lies half-way to the other one.
        if (cornerFrom) leave = Middle(from, arrive);
        if (cornerTo) arrive = Middle(to, leave);
        path.CubicTo(leave, arrive, to);
    }

    /// <summary>Long neighbours bend the curve less than short ones, so tips stay where they were put.</summary>
    static SKPoint Tangent(IReadOnlyList<CurvePoint> points, int i)
    {
        SKPoint before = Point(points, i) - Point(points, i - 1);
        SKPoint after = Point(points, i + 1) - Point(points, i);
        float lengthBefore = MathF.Max(before.Length, 0.001f);
        float lengthAfter = MathF.Max(after.Length, 0.001f);
        // Steps of 10,0 before and 0,2 after give 2,0 + 0,10 = 2,10: the direction lies close to
        // the shorter step. The minimum lengths above avoid a division by zero when points
        // coincide.
        SKPoint sum = Scaled(before, lengthAfter / lengthBefore) + Scaled(after, lengthBefore / lengthAfter);
        // Where the line doubles back on itself the sum vanishes; a zero tangent then puts the
        // handle on the point itself.
        return sum.Length < 0.0001f ? default : Scaled(sum, 1 / sum.Length);
    }

    static bool IsCorner(IReadOnlyList<CurvePoint> points, int i, bool closed)
    {
        i %= points.Count;
        // The ends of an open curve count as corners, so their wrapped-round tangents are never
        // used, and two points give a straight line.
        return points[i].Corner || (!closed && (i == 0 || i == points.Count - 1));
    }

    /// <summary>
    /// Wraps at both ends: with four points, -1 is the last point and 5 the second.
    /// </summary>
    static SKPoint Point(IReadOnlyList<CurvePoint> points, int i) => points[(i + points.Count) % points.Count].At;
    static SKPoint Scaled(SKPoint p, float factor) => new(p.X * factor, p.Y * factor);
    static SKPoint Middle(SKPoint a, SKPoint b) => new((a.X + b.X) / 2, (a.Y + b.Y) / 2);
}
