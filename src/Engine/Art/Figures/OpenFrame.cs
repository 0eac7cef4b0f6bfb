using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The picture that a figure shows now. The next one is written over it: the processor has painted the last frame by then, and nothing
/// is left for the runtime to collect.
/// </summary>
sealed unsafe class OpenFrame : IDisposable
{
    /// <summary>A stretched picture is mixed with the pixel beyond its edge, which has to be air.</summary>
    const int Edge = 1;

    /// <summary>Grows by so much, because each pose is a little larger or smaller than the last one.</summary>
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
