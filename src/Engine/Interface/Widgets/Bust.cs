using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A hero from the chest up, without a frame. It is drawn once, on another thread: so large a figure that moves would take more
/// than a frame without a graphics card. What reaches below its lower edge is cut off, what stands out at the sides isn't.
/// </summary>
public sealed class Bust(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    /// <summary>Width of the head, and of the picture with room for shoulders and weapons, as shares of the widget's width.</summary>
    const float HeadShare = 0.92f, Room = 2.1f;

    static readonly SKPaint s_Paint = new();

    SKImage? m_Image;
    (string? Figure, int Width) m_Wanted, m_Drawn;

    /// <summary>The hero's name in the art; with null nothing is shown.</summary>
    public string? Figure { get; set; }

    /// <summary>Looks to the left.</summary>
    public bool Mirrored { get; set; }

    /// <summary>Multiplied with its colours, to darken a hero who isn't speaking.</summary>
    [NoAttribute] public SKColor Shade { get; set; } = SKColors.White;

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (Figure is null || Size.X <= 0) return;
        Draw((Figure, (int)(Size.X * ArtLibrary.Shared.PixelScale)));
        if (m_Image is null || m_Drawn.Figure != Figure) return;
        int saved = canvas.Save();
        canvas.ClipRect(new SKRect(-Size.X, -Size.Y, 2 * Size.X, Size.Y));
        if (Mirrored) canvas.Scale(-1, 1, Size.X / 2, 0);
        float side = Size.X * Room;
        s_Paint.Color = SKColors.White.Fade(alpha);
        s_Paint.ColorFilter = ArtLibrary.Shared.Tints.Of(Shade, default, 0);
        canvas.DrawImage(m_Image, SKRect.Create(Size.X / 2 - side / 2, Size.Y / 2 - side / 2, side, side), new SKSamplingOptions(SKFilterMode.Linear), s_Paint);
        canvas.RestoreToCount(saved);
    }

    void Draw((string Figure, int Width) wanted)
    {
        if (m_Wanted == wanted) return;
        m_Wanted = wanted;
        int side = (int)(wanted.Width * Room);
        SKImage Make() => ArtLibrary.Shared.Portraits.Draw(wanted.Figure, side, side, wanted.Width * HeadShare);
        if (ArtLibrary.Shared.DrawsAtOnce) Take(Make());
        else BackgroundWork.Start(Make, (image, _) => Take(image));

        void Take(SKImage? image)
        {
            if (m_Wanted != wanted || IsDestroyed)
            {
                image?.Dispose();
                return;
            }
            m_Image?.Dispose();
            (m_Image, m_Drawn) = (image, wanted);
        }
    }

    protected override void OnDestroyed()
    {
        m_Image?.Dispose();
        m_Image = null;
        base.OnDestroyed();
    }
}
