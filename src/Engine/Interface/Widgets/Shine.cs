using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Marks a precious cell: a soft light around it, and a gleam that passes over it now and then.</summary>
public sealed class Shine(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Corner = 14, EverySeconds = 3.4f, GleamSeconds = 0.7f, BreathSeconds = 2.6f, Band = 0.5f;

    static readonly SKPaint s_Light = new()
    {
        IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 7, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 5)
    };
    static readonly SKPaint s_Gleam = new()
    {
        BlendMode = SKBlendMode.Plus,
        Shader = SKShader.CreateLinearGradient(default, new SKPoint(1, 0),
            [SKColors.White.WithAlpha(0), SKColors.White, SKColors.White.WithAlpha(0)], null, SKShaderTileMode.Clamp),
    };

    /// <summary>A colour of the theme, by its name.</summary>
    public string Tone { get; set { Theme.Colour(value); field = value; } } = "gold";

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        // Neighbours gleam one after the other.
        float time = (float)(GameTime.RealtimeSinceStartup % 3600) - (WorldPosition.X + WorldPosition.Y) / 900;
        s_Light.Color = Theme.Colour(Tone).Fade(alpha * (0.55f + 0.25f * MathF.Sin(time * MathF.Tau / BreathSeconds)));
        canvas.DrawRoundRect(Area, Corner, Corner, s_Light);

        float share = (time % EverySeconds + EverySeconds) % EverySeconds / GleamSeconds;
        if (share >= 1) return;
        int saved = canvas.Save();
        canvas.ClipRect(SKRect.Inflate(Area, -6, -6));
        canvas.Translate(Size.X * (share * (1 + 2 * Band) - Band), 0);
        canvas.Skew(-0.35f, 0);
        canvas.Scale(Size.X * Band, 1);
        s_Gleam.Color = SKColors.White.Fade(0.42f * alpha);
        canvas.DrawRect(0, 0, 1, Size.Y, s_Gleam);
        canvas.RestoreToCount(saved);
    }
}
