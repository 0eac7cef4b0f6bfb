using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A still picture in the world: a drawing of the art by its name, or an image that came from elsewhere.</summary>
public sealed class Sprite(string name = "", SceneObject? parent = null) : Node(name, parent)
{
    static readonly SKSamplingOptions s_Smooth = new(SKFilterMode.Linear);

    readonly SKPaint m_Paint = new();

    public string? Drawing { get; set; }

    /// <summary>Shown instead of the drawing. The code that has set it also disposes of it.</summary>
    public SKImage? Image { get; set; }

    public Vector2 Size { get; set; } = new(100);

    /// <summary>The point of the picture that lies on the node's place, as a share of its size.</summary>
    public Vector2 Pivot { get; set; } = new(0.5f);

    /// <summary>The colour with which the picture's colours are multiplied.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>How much of it has dissolved, from 0 to 1.</summary>
    public float Dissolved { get; set; }

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        SKRect place = SKRect.Create(-Size.X * Pivot.X, -Size.Y * Pivot.Y, Size.X, Size.Y);
        if (Dissolved >= 1 || (Image is null && string.IsNullOrEmpty(Drawing)))
        {
            Traces.Leave(this, canvas, SKRect.Empty, 0);
            return;
        }
        m_Paint.Color = new SKColor(255, 255, 255, (byte)(alpha * Tint.Alpha + 0.5f));
        m_Paint.ColorFilter = ArtLibrary.Shared.Tints.Of(Tint, default, 0);
        Traces.Leave(this, canvas, place, HashCode.Combine(Image, Drawing, Dissolved, Tint, alpha));

        if (Dissolved > 0) Dissolve.Begin(canvas, place);
        if (Image is { } image) canvas.DrawImage(image, place, s_Smooth, m_Paint);
        else if (m_Paint.ColorFilter is null) ArtLibrary.Shared.DrawIcon(canvas, Drawing!, place, m_Paint.Color.Alpha / 255f);
        else
        {
            canvas.SaveLayer(place, m_Paint);
            ArtLibrary.Shared.DrawIcon(canvas, Drawing!, place);
            canvas.Restore();
        }
        if (Dissolved > 0) Dissolve.End(canvas, Dissolved);
    }

    protected override void OnDestroyed() => m_Paint.Dispose();
}
