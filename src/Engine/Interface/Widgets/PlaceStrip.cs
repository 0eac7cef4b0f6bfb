using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A wide place that scrolls behind a list and is repeated where it ends.</summary>
public sealed class PlaceStrip(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Corner = 12;

    static readonly SKPaint s_Paint = new();

    /// <summary>The file's name; its left and right edges have to fit together.</summary>
    [AttributeName("name")]
    public string? Place { get; set; }

    /// <summary>How far it has been scrolled.</summary>
    [NoAttribute]
    public float Passed { get; set; }

    protected override Vector2 MeasureContents(float room) => new(240, 135);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (string.IsNullOrEmpty(Place)) return;
        SKImage picture = PlaceMiniatures.Of(Place, new SKSize(0, Size.Y * Interface.Scale), whole: true);
        float width = picture.Width * Size.Y / picture.Height, left = -(Passed % width + width) % width;
        int saved = canvas.Save();
        canvas.ClipRoundRect(new SKRoundRect(Area, Corner), antialias: true);
        s_Paint.Color = SKColors.White.Fade(alpha);
        for (float x = left; x < Size.X; x += width)
            canvas.DrawImage(picture, SKRect.Create(x, 0, width + 1, Size.Y), new SKSamplingOptions(SKFilterMode.Linear), s_Paint);
        canvas.RestoreToCount(saved);
    }
}
