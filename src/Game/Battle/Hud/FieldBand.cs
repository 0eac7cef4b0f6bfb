using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>A dark band with golden edges across the field, behind large text, so that it can be read on every ground.</summary>
static class FieldBand
{
    const float HalfWidth = 600, EdgeHeight = 2;

    static readonly SKColor s_Dark = new(0x1e, 0x16, 0x44, 190), s_Gold = Theme.Colour("gold");
    static readonly SKPaint s_Band = Across([s_Dark.WithAlpha(0), s_Dark, s_Dark, s_Dark.WithAlpha(0)], [0, 0.3f, 0.7f, 1]);
    static readonly SKPaint s_Edge = Across([s_Gold.WithAlpha(0), s_Gold, s_Gold.WithAlpha(0)], [0, 0.5f, 1]);

    static SKPaint Across(SKColor[] colours, float[] places) =>
        new() { Shader = SKShader.CreateLinearGradient(new SKPoint(-HalfWidth, 0), new SKPoint(HalfWidth, 0), colours, places, SKShaderTileMode.Clamp) };

    public static void Draw(SKCanvas canvas, SKPoint middle, float height, float alpha)
    {
        s_Band.Color = s_Edge.Color = SKColors.White.WithAlpha((byte)(255 * alpha));
        canvas.Translate(middle);
        canvas.DrawRect(-HalfWidth, -height / 2, 2 * HalfWidth, height, s_Band);
        canvas.DrawRect(-HalfWidth, -height / 2, 2 * HalfWidth, EdgeHeight, s_Edge);
        canvas.DrawRect(-HalfWidth, height / 2 - EdgeHeight, 2 * HalfWidth, EdgeHeight, s_Edge);
    }
}
