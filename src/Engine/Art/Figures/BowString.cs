using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The string of a bow from its tips to the drawing hand, and the arrow on it.</summary>
static class BowString
{
    static readonly SKColor s_Ink = new(0x2a, 0x16, 0x37);

    public static void Draw(SKCanvas canvas, SKPaint paint, FigureRig rig, FigurePose pose)
    {
        SKMatrix bow = pose[rig.BoneOf("off")];
        SKPoint top = bow.MapPoint(-15, -62);
        SKPoint bottom = bow.MapPoint(-15, 62);
        SKPoint hand = pose[rig.BoneOf("fore_f")].MapPoint(4, 22);
        SKPoint rest = new((top.X + bottom.X) / 2, (top.Y + bottom.Y) / 2);
        SKPoint held = new(rest.X + (hand.X - rest.X) * pose.Nock, rest.Y + (hand.Y - rest.Y) * pose.Nock);
        paint.Shader = null;
        paint.MaskFilter = null;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2;
        paint.Color = new SKColor(0xff, 0xf6, 0xde);
        canvas.DrawLine(top, held, paint);
        canvas.DrawLine(held, bottom, paint);
        if (pose.Nock > 0.04f) DrawArrow(canvas, paint, held, bow.MapPoint(6, 0));
    }

    static void DrawArrow(SKCanvas canvas, SKPaint paint, SKPoint from, SKPoint grip)
    {
        SKPoint way = grip - from;
        int saved = canvas.Save();
        canvas.Translate(from);
        canvas.RotateRadians(MathF.Atan2(way.Y, way.X));
        Line(canvas, paint, s_Ink, 7);
        Line(canvas, paint, new SKColor(0xe9, 0xd3, 0xa0), 3.4f);
        paint.Color = s_Ink;
        paint.StrokeWidth = 4;
        canvas.DrawPath(s_Tip, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new SKColor(0xdd, 0xe8, 0xf4);
        canvas.DrawPath(s_Tip, paint);
        canvas.RestoreToCount(saved);
    }

    static readonly SKPath s_Tip = Paths.Polygon(new(102, 0), new(85, 7), new(85, -7));

    static void Line(SKCanvas canvas, SKPaint paint, SKColor colour, float width)
    {
        paint.Color = colour;
        paint.StrokeWidth = width;
        canvas.DrawLine(0, 0, 88, 0, paint);
    }
}
