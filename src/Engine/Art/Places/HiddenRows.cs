using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The ground hides most of the far layers. Hidden rows are cut off, and opaque rows become pictures of
/// their own that need no blending: half of a battlefield's pixels are then simply copied.
/// </summary>
static class HiddenRows
{
    /// <param name="left">left end of the visible area; a picture that covers its whole width hides what is behind it</param>
    public static PlaceStep[] Cut(IEnumerable<PlaceStep> steps, float left, float width)
    {
        List<PlaceStep> seen = [];
        float hiddenFrom = float.MaxValue;
        foreach (PlaceStep step in steps.Reverse())
        {
            if (step is not StillStep still)
            {
                seen.Add(step);
                continue;
            }
            using SKImage image = still.Picture.Image;
            using SKPixmap pixels = image.PeekPixels();
            int rows = (int)Math.Clamp((hiddenFrom - still.Picture.Corner.Y) * still.Picture.Scale, 0, image.Height);
            bool wide = still.Picture.Corner.X <= left && still.Picture.Box.Right >= left + width - 1;
            int full = wide ? FirstFullRow(pixels, rows) : rows;
            // From back to front, so the lower part is added first.
            if (full < rows) seen.Add(still with { Picture = Part(still.Picture, pixels, full, rows, SKAlphaType.Opaque) });
            if (full > 0) seen.Add(still with { Picture = Part(still.Picture, pixels, 0, full, SKAlphaType.Premul) });
            if (full < rows) hiddenFrom = still.Picture.Corner.Y + full / still.Picture.Scale;
        }
        seen.Reverse();
        return [.. seen];
    }

    /// <summary>The row from which on all pixels are opaque.</summary>
    static int FirstFullRow(SKPixmap pixels, int rows)
    {
        ReadOnlySpan<byte> all = pixels.GetPixelSpan();
        for (int row = rows - 1; row >= 0; row--)
        {
            ReadOnlySpan<byte> line = all.Slice(row * pixels.RowBytes, pixels.Width * 4);
            for (int i = 3; i < line.Length; i += 4)
                if (line[i] != 255) return row + 1;
        }
        return 0;
    }

    static PlacePicture Part(PlacePicture picture, SKPixmap pixels, int from, int to, SKAlphaType kind)
    {
        using SKPixmap part = pixels.ExtractSubset(new SKRectI(0, from, pixels.Width, to)) ?? throw new InvalidOperationException("No rows to keep");
        using SKPixmap typed = part.WithAlphaType(kind);
        return picture with { Image = SKImage.FromPixelCopy(typed), Corner = new SKPoint(picture.Corner.X, picture.Corner.Y + from / picture.Scale) };
    }
}
