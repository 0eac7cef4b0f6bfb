using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Warm light behind something that matters.</summary>
public sealed class LightSpot(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    SKPaint? m_Paint;

    /// <summary>A colour of the theme, by its name.</summary>
    public string Tone
    {
        get;
        set
        {
            Theme.Colour(value);
            field = value;
            m_Paint?.Dispose();
            m_Paint = null;
        }
    } = "gold";

    protected override Vector2 MeasureContents(float room) => new(300);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        SKColor colour = Theme.Colour(Tone);
        m_Paint ??= new SKPaint
        {
            Shader = SKShader.CreateRadialGradient(default, 1, [colour, colour.Fade(0.6f), colour.Fade(0)], [0, 0.35f, 1], SKShaderTileMode.Clamp)
        };
        m_Paint.Color = SKColors.White.Fade(alpha);
        canvas.Translate(Size.X / 2, Size.Y / 2);
        canvas.Scale(Size.X / 2, Size.Y / 2);
        canvas.DrawCircle(0, 0, 1, m_Paint);
        canvas.Scale(2 / Size.X, 2 / Size.Y);
        canvas.Translate(-Size.X / 2, -Size.Y / 2);
    }

    protected override void OnDestroyed()
    {
        m_Paint?.Dispose();
        base.OnDestroyed();
    }
}
