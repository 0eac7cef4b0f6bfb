using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The shadow that an edge casts on the contents that continue behind it. Its ends fade out
/// instead of forming corners, because the contents have no corners there either.
/// </summary>
static class EdgeShadow
{
    const float Depth = 22, Strength = 0.38f, SoftEnds = 0.05f;

    static readonly SKColor s_Shade = new(0x26, 0x12, 0x20);

    static readonly SKPaint s_Paint = new()
    {
        Shader = SKShader.CreateCompose(
            SKShader.CreateLinearGradient(default, new SKPoint(0, 1),
                [s_Shade, s_Shade.WithAlpha(0x50), s_Shade.WithAlpha(0)], [0, 0.4f, 1], SKShaderTileMode.Clamp),
            SKShader.CreateLinearGradient(new SKPoint(-1, 0), new SKPoint(1, 0),
                [SKColors.Transparent, SKColors.White, SKColors.White, SKColors.Transparent], [0, SoftEnds, 1 - SoftEnds, 1], SKShaderTileMode.Clamp),
            SKBlendMode.DstIn),
    };

    /// <param name="middle">of the edge</param>
    /// <param name="turned">degrees: at 0 the shadow falls down from the edge</param>
    public static void Draw(SKCanvas canvas, Vector2 middle, float turned, float length, float alpha)
    {
        int saved = canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        canvas.RotateDegrees(turned);
        canvas.Scale(length / 2, Depth);
        s_Paint.Color = SKColors.White.Fade(Strength * alpha);
        canvas.DrawRect(-1, 0, 2, 1, s_Paint);
        canvas.RestoreToCount(saved);
    }
}
