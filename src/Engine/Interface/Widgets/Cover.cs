using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>An even colour that hides what lies behind it.</summary>
public sealed class Cover(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    static readonly SKPaint s_Paint = new();

    /// <summary>A colour of the theme, by its name.</summary>
    public string Tone { get; set { Theme.Colour(value); field = value; } } = "ink";

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        s_Paint.Color = Theme.Colour(Tone).Fade(alpha);
        canvas.DrawRect(Area, s_Paint);
    }
}
