using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The unpacked picture that a figure shows now. The next one is written into the same memory: the CPU
/// has finished drawing the last frame by then, and the garbage collector has nothing to do.
/// </summary>
sealed unsafe class OpenFrame : IDisposable
{
    /// <summary>When a picture is stretched, its edge is mixed with the pixels beyond it, which have to be transparent.</summary>
    const int Edge = 1;

    /// <summary>The image grows in steps of this size, because each pose is a little larger or smaller than the last one.</summary>
    const int Step = 32;

    SKData? m_Pixels;
    SKImage? m_Image;
    FigureFrame? m_Shown;

    /// <summary>Its upper left corner holds the frame; the image may be larger.</summary>
    public SKImage Of(FigureFrame frame)
    {
        if (frame.Packed is not { } packed) return frame.Image!;
        if (frame == m_Shown) return m_Image!;
        if (m_Image is null || packed.Width + Edge > m_Image.Width || packed.Height + Edge > m_Image.Height)
            Enlarge(Math.Max(m_Image?.Width ?? 0, packed.Width + Edge), Math.Max(m_Image?.Height ?? 0, packed.Height + Edge));
        int stride = m_Image!.Width;
        uint* pixels = (uint*)m_Pixels!.Data;
        packed.Unpack(pixels, stride);
        for (int y = 0; y < packed.Height; y++) pixels[y * stride + packed.Width] = 0;
        new Span<uint>(pixels + packed.Height * stride, packed.Width + Edge).Clear();
        m_Shown = frame;
        return m_Image;
    }

    void Enlarge(int width, int height)
    {
        Dispose();
        SKImageInfo size = new((width + Step - 1) / Step * Step, (height + Step - 1) / Step * Step);
        m_Pixels = SKData.Create(size.BytesSize);
        m_Image = SKImage.FromPixels(size, m_Pixels, size.RowBytes);
    }

    public void Dispose()
    {
        m_Image?.Dispose();
        m_Pixels?.Dispose();
        (m_Image, m_Pixels, m_Shown) = (null, null, null);
    }
}
