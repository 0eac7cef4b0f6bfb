using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// One ready picture of a figure. With a graphics card each picture is a texture; where the CPU draws, the
/// picture is packed and has to be unpacked into an <see cref="OpenFrame"/> before it is drawn.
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

    /// <summary>Its upper left corner in pixels, from the ground between the feet.</summary>
    public SKPointI Corner { get; init; }

    /// <summary>Box of the shadow on the ground, in units of the art.</summary>
    public SKRect Shadow { get; init; }

    public void Dispose()
    {
        Image?.Dispose();
        Packed?.Dispose();
    }
}
