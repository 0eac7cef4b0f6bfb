using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Cache of the small pictures that particles are drawn with. Each is made once and kept until the program ends.</summary>
static class ParticleImages
{
    /// <summary>Pixels that make up the size of a particle; a drawing may reach a little over them.</summary>
    public const int Side = 64;
    const int Margin = 16;

    static readonly Dictionary<string, SKImage> s_Images = [];

    public static SKImage Get(string? drawing)
    {
        if (s_Images.TryGetValue(drawing ?? "", out SKImage? image)) return image;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Side + 2 * Margin, Side + 2 * Margin));
        if (drawing is null) DrawDot(surface.Canvas);
        else ArtLibrary.Shared.DrawIcon(surface.Canvas, drawing, SKRect.Create(Margin, Margin, Side, Side));
        return s_Images[drawing ?? ""] = surface.Snapshot();
    }

    static void DrawDot(SKCanvas canvas)
    {
        SKPoint middle = new(Margin + Side / 2f, Margin + Side / 2f);
        SKColor white = SKColors.White;
        using SKShader light = SKShader.CreateRadialGradient(middle, Side / 2f,
            [white, white.WithAlpha(140), white.WithAlpha(0)], [0, 0.4f, 1], SKShaderTileMode.Clamp);
        using SKPaint paint = new() { Shader = light };
        canvas.DrawCircle(middle, Side / 2f, paint);
    }
}
