using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A dot for each page of something that is turned over; the present one is gold.</summary>
public sealed class PageDots(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Dot = 14, Between = 10, Rim = 2;

    static readonly SKPaint s_Paint = new() { IsAntialias = true };

    public int Pages { get; set => Change(ref field, value); } = 1;

    /// <summary>Counted from 0.</summary>
    public int Page { get; set; }

    protected override Vector2 MeasureContents(float room) => new(Pages * (Dot + Between) - Between, Dot);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        // One page has nothing to turn.
        if (Pages < 2) return;
        for (int i = 0; i < Pages; i++)
        {
            SKPoint centre = new((Size.X - (Pages * (Dot + Between) - Between)) / 2 + i * (Dot + Between) + Dot / 2, Size.Y / 2);
            s_Paint.Color = Theme.Colour("ink").Fade(alpha);
            canvas.DrawCircle(centre, Dot / 2, s_Paint);
            s_Paint.Color = Theme.Colour(i == Page ? "gold" : "faint").Fade(alpha);
            canvas.DrawCircle(centre, Dot / 2 - Rim, s_Paint);
        }
    }
}
