using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Glyphs that are only light and have no edge, so that no part file can draw them.</summary>
static class LightGlyphs
{
    /// <param name="Fineness">how much larger than others it is drawn; above 1 it looks smooth without mixing neighbouring pixels</param>
    public sealed record LightGlyph(SKRect Box, Action<SKCanvas> Draw, float Fineness = 1);

    static readonly SKColor s_Clear = SKColors.White.WithAlpha(0);

    static readonly Dictionary<string, LightGlyph> s_All = new()
    {
        ["glow"] = new(new SKRect(-43, -43, 43, 43), static canvas => Radial(canvas, 43, [255, 203, 152, 103, 58, 36, 14, 0]), Fineness: 4),
        ["halo"] = new(new SKRect(-60, -60, 60, 60), static canvas => Radial(canvas, 60, [0, 0, 0, 30, 130, 230, 90, 0])),
        // Stands on its foot, not around its middle.
        ["column"] = new(new SKRect(-30, -240, 30, 0), static canvas => Shaft(canvas, 30, 240)),
        // Comes from the middle and goes to the right.
        ["ray"] = new(new SKRect(0, -12, 150, 12), Ray),
        ["streak"] = new(new SKRect(-60, -5, 12, 5), Streak),
    };

    public static LightGlyph? Find(string name) => s_All.GetValueOrDefault(name);

    static SKColor[] Whites(ReadOnlySpan<byte> alphas)
    {
        SKColor[] colours = new SKColor[alphas.Length];
        for (int i = 0; i < colours.Length; i++) colours[i] = SKColors.White.WithAlpha(alphas[i]);
        return colours;
    }

    static void Radial(SKCanvas canvas, float radius, ReadOnlySpan<byte> alphas)
    {
        using SKPaint paint = new() { IsAntialias = true };
        paint.Shader = SKShader.CreateRadialGradient(default, radius, Whites(alphas), null, SKShaderTileMode.Clamp);
        canvas.DrawCircle(0, 0, radius, paint);
    }

    static void Shaft(SKCanvas canvas, float half, float height)
    {
        using SKPaint paint = new();
        using SKShader across = SKShader.CreateLinearGradient(new(-half, 0), new(half, 0), Whites([0, 90, 255, 90, 0]), null, SKShaderTileMode.Clamp);
        using SKShader up = SKShader.CreateLinearGradient(new(0, 0), new(0, -height),
            [SKColors.White, SKColors.White.Fade(0.7f), s_Clear], [0, 0.35f, 1], SKShaderTileMode.Clamp);
        paint.Shader = SKShader.CreateCompose(across, up, SKBlendMode.DstIn);
        canvas.DrawRect(-half, -height, 2 * half, height, paint);
    }

    static void Ray(SKCanvas canvas)
    {
        using SKPaint paint = new() { IsAntialias = true, MaskFilter = Paints.Blur(1.5f) };
        paint.Shader = SKShader.CreateLinearGradient(new(0, 0), new(150, 0), Whites([255, 140, 0]), null, SKShaderTileMode.Clamp);
        using SKPath wedge = Paths.Polygon(new(0, -1), new(148, -9), new(148, 9), new(0, 1));
        canvas.DrawPath(wedge, paint);
    }

    static void Streak(SKCanvas canvas)
    {
        using SKPaint paint = new() { IsAntialias = true };
        paint.Shader = SKShader.CreateLinearGradient(new(-60, 0), new(10, 0), Whites([0, 120, 255]), null, SKShaderTileMode.Clamp);
        using SKPath drop = SmoothCurve.Closed([new(-60, 0, true), new(0, -3.6f), new(9, 0), new(0, 3.6f)]);
        canvas.DrawPath(drop, paint);
    }
}
