using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Draws one moment of a figure and keeps only the pixels that it covers.</summary>
static class FrameBaker
{
    /// <summary>The surface that a worker thread draws on; it grows to the largest figure that the thread has drawn.</summary>
    sealed class Sheet
    {
        SKSurface? m_Surface;
        int m_Width, m_Height;

        public SKSurface Of(int width, int height)
        {
            if (m_Surface is null || width > m_Width || height > m_Height)
            {
                m_Surface?.Dispose();
                m_Width = Math.Max(m_Width, width);
                m_Height = Math.Max(m_Height, height);
                m_Surface = SKSurface.Create(new SKImageInfo(m_Width, m_Height));
            }
            m_Surface.Canvas.Clear();
            return m_Surface;
        }
    }

    [ThreadStatic] static Sheet? s_T_Sheet;
    [ThreadStatic] static FigurePainter? s_T_Painter;
    [ThreadStatic] static FigureModel? s_T_Model;

    public static FigureFrame Bake(FigureModel model, FigureClip? clip, float time, float scale)
    {
        if (s_T_Model != model)
        {
            s_T_Painter?.Dispose();
            s_T_Painter = new FigurePainter(model);
            s_T_Model = model;
        }
        FigurePainter painter = s_T_Painter!;
        SKRect box = painter.Bounds(clip, time);
        int left = (int)MathF.Floor(box.Left * scale) - 1;
        int top = (int)MathF.Floor(box.Top * scale) - 1;
        int width = (int)MathF.Ceiling(box.Right * scale) + 1 - left;
        int height = (int)MathF.Ceiling(box.Bottom * scale) + 1 - top;
        SKSurface surface = (s_T_Sheet ??= new Sheet()).Of(width, height);
        int saved = surface.Canvas.Save();
        surface.Canvas.Translate(-left, -top);
        surface.Canvas.Scale(scale);
        painter.Draw(surface.Canvas, clip, time);
        surface.Canvas.RestoreToCount(saved);
        using SKPixmap pixels = surface.PeekPixels(), part = Covered(pixels, out SKPointI corner, width, height);
        return new FigureFrame(part) { Corner = new(left + corner.X, top + corner.Y), Shadow = painter.ShadowBox() };
    }

    /// <summary>A copy of the part of the surface that is drawn on, and the position of its corner.</summary>
    public static (SKImage Image, SKPointI Corner) Cut(SKSurface surface)
    {
        using SKPixmap pixels = surface.PeekPixels(), part = Covered(pixels, out SKPointI corner, pixels.Width, pixels.Height);
        return (PixelRoom.CopyOutside(part), corner);
    }

    static SKPixmap Covered(SKPixmap pixels, out SKPointI corner, int width, int height)
    {
        SKRectI used = Covered(pixels, width, height);
        corner = used.Location;
        return pixels.ExtractSubset(used) ?? throw new InvalidOperationException("A drawing lies outside of its sheet");
    }

    /// <summary>Cuts off empty rows and columns at the edges: otherwise most of the memory would hold transparent pixels.</summary>
    static SKRectI Covered(SKPixmap pixels, int width, int height)
    {
        int left = width, right = 0, top = height, bottom = 0;
        ReadOnlySpan<uint> all = MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan());
        int stride = pixels.RowBytes / 4;
        for (int y = 0; y < height; y++)
        {
            ReadOnlySpan<uint> row = all.Slice(y * stride, width);
            int first = row.IndexOfAnyExcept(0u);
            if (first < 0) continue;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1);
            top = Math.Min(top, y);
            bottom = y + 1;
        }
        return left >= right ? new SKRectI(0, 0, 1, 1) : new SKRectI(left, top, right, bottom);
    }
}
