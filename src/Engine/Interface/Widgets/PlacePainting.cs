using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A place of the game as a small framed picture: where a mission is fought, what a building looks like.</summary>
public sealed class PlacePainting(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Rim = 2.5f, Corner = 10;

    static readonly SKPaint s_Paint = new() { IsAntialias = true };
    static readonly SKSamplingOptions s_Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>The file's name: "field", "hub" …; none shows an empty frame.</summary>
    [AttributeName("name")]
    public string? Place { get; set; }

    /// <summary>Whoever stands in the place ends at its frame.</summary>
    internal override SKRect? Mask => Inside;

    SKRect Inside => SKRect.Inflate(Area, -Rim, -Rim);

    protected override Vector2 MeasureContents(float room) => new(240, 135);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        ArtLibrary.Shared.Kit.PictureFrame(canvas, Area, alpha);
        if (string.IsNullOrEmpty(Place)) return;
        SKRect inside = Inside;
        SKImage picture = PlaceMiniatures.Of(Place, new SKSize(inside.Width * Interface.Scale, inside.Height * Interface.Scale));
        float scale = MathF.Max(inside.Width / picture.Width, inside.Height / picture.Height);
        SKSize seen = new(inside.Width / scale, inside.Height / scale);
        SKRect from = SKRect.Create((picture.Width - seen.Width) / 2, (picture.Height - seen.Height) / 2, seen.Width, seen.Height);
        int saved = canvas.Save();
        canvas.ClipRoundRect(new SKRoundRect(inside, Corner), antialias: true);
        s_Paint.Color = SKColors.White.Fade(alpha);
        canvas.DrawImage(picture, from, inside, s_Smooth, s_Paint);
        canvas.RestoreToCount(saved);
    }
}
