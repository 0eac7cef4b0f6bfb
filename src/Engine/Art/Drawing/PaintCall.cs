using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>One drawing call. Everything is worked out when a part gets its colours, nothing in a frame.</summary>
sealed class PaintCall
{
    public required SKPath Path { get; set; }
    public SKPath? CutTo { get; set; }
    public required SKColor Colour { get; init; }
    public SKShader? Shader { get; init; }
    public float Line { get; set; }
    public float Blur { get; init; }

    public void Draw(SKCanvas canvas, SKPaint paint)
    {
        paint.Color = Colour;
        paint.Shader = Shader;
        paint.Style = Line > 0 ? SKPaintStyle.Stroke : SKPaintStyle.Fill;
        paint.StrokeWidth = Line;
        paint.MaskFilter = Blur > 0 ? Paints.Blur(Blur) : null;
        if (CutTo is { } limits)
        {
            canvas.Save();
            canvas.ClipPath(limits, SKClipOperation.Intersect, true);
            canvas.DrawPath(Path, paint);
            canvas.Restore();
        }
        else canvas.DrawPath(Path, paint);
    }

    /// <summary>Cuts once here: a clip while drawing costs more than the shape itself.</summary>
    public void CutNow()
    {
        if (CutTo is null || Blur > 0) return;
        Path = Paths.Common(Line > 0 ? Paths.Stroked(Path, Line) : Path, CutTo);
        CutTo = null;
        Line = 0;
    }
}
