using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Marks the widget that the next key would press. A light line lies within a dark one, so that it is visible on every ground.</summary>
public sealed class FocusRing(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Distance = 5, Corner = 14, Light = 4, Dark = 9;

    static readonly SKPaint s_Line = new() { IsAntialias = true, Style = SKPaintStyle.Stroke };

    private protected override int? PictureKey => 0;

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        SKRect around = SKRect.Inflate(Area, Distance, Distance);
        Line(canvas, around, Dark, Theme.Colour("ink").Fade(0.75f * alpha));
        Line(canvas, around, Light, SKColors.White.Fade(alpha));
    }

    static void Line(SKCanvas canvas, SKRect around, float width, SKColor colour)
    {
        (s_Line.StrokeWidth, s_Line.Color) = (width, colour);
        canvas.DrawRoundRect(around, Corner, Corner, s_Line);
    }
}
