using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// One ready picture of a figure. Where a graphics card draws, each is a texture there and stays as it is; where the processor
/// draws, it is packed, and whoever shows it reads it into an <see cref="OpenFrame"/>.
/// </summary>
sealed class FigureFrame : IDisposable
{
    public FigureFrame(SKPixmap pixels)
    {
        (Width, Height) = (pixels.Width, pixels.Height);
        Packed = PixelCopy.AlsoInMotion ? PackedPixels.Of(pixels) : null;
        Image = Packed is null ? PixelRoom.Copy(pixels) : null;
    }

    public SKImage? Image { get; }
    public PackedPixels? Packed { get; }
    public int Width { get; }
    public int Height { get; }
    public long Bytes => Packed?.Bytes ?? 4L * Width * Height;

    /// <summary>Where its corner lies from the ground between the feet, in pixels.</summary>
    public SKPointI Corner { get; init; }

    /// <summary>In units of the art, on the ground.</summary>
    public SKRect Shadow { get; init; }

    public void Dispose()
    {
        Image?.Dispose();
        Packed?.Dispose();
    }
}
