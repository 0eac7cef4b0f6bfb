using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// All drawings that effects use, in light colours on one bitmap: hundreds of particles are then a single drawing call, each in its
/// own colour. A large ring or glow is mostly transparent, so it is also available in pieces without the transparent parts.
/// </summary>
sealed class GlyphAtlas : IDisposable
{
    const int Width = 1024, Gap = 2;
    const float SymbolOutline = 9, Outline = 4;

    /// <summary>
    /// A glyph is cut into at most this many rows of pieces, each of at least this height. Lower pieces cost
    /// more than the transparent pixels that they leave out: turned, they cross many lines of the picture.
    /// </summary>
    const int MostRows = 10, LowestRow = 12;

    /// <summary>Pixels up to this alpha are too faint to be seen.</summary>
    const byte Faint = 2;

    readonly SKRect[] m_Places;
    readonly SKPoint[] m_Origins;
    readonly float[] m_Scales;
    readonly SKRect[][] m_Pieces;

    public GlyphAtlas(ArtLibrary art, IReadOnlyList<string> names, float scale)
    {
        m_Places = new SKRect[names.Count];
        m_Origins = new SKPoint[names.Count];
        (string Name, SKRect Box, Action<SKCanvas> Draw)[] glyphs = [.. names.Select(name => Glyph(art, name))];
        m_Scales = [.. names.Select(name => scale * (LightGlyphs.Find(name)?.Fineness ?? 1))];
        int height = Arrange(glyphs);
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Width, height));
        for (int i = 0; i < glyphs.Length; i++)
        {
            int saved = surface.Canvas.Save();
            surface.Canvas.ClipRect(m_Places[i]);
            surface.Canvas.Translate(m_Places[i].Left + m_Origins[i].X, m_Places[i].Top + m_Origins[i].Y);
            surface.Canvas.Scale(m_Scales[i]);
            glyphs[i].Draw(surface.Canvas);
            surface.Canvas.RestoreToCount(saved);
        }
        using SKPixmap pixels = surface.PeekPixels();
        m_Pieces = [.. m_Places.Select(place => Cut(pixels, SKRectI.Truncate(place)))];
        Image = surface.Snapshot();
    }

    public SKImage Image { get; }

    /// <summary>Pixels for one unit of the glyph.</summary>
    public float Scale(int glyph) => m_Scales[glyph];

    public SKRect Place(int glyph) => m_Places[glyph];

    /// <summary>The visible parts of the glyph, without the transparent ones.</summary>
    public SKRect[] Pieces(int glyph) => m_Pieces[glyph];

    /// <summary>The glyph's own middle, from the corner of its place.</summary>
    public SKPoint Origin(int glyph) => m_Origins[glyph];

    /// <summary>Side by side in rows, the highest first.</summary>
    int Arrange((string Name, SKRect Box, Action<SKCanvas> Draw)[] glyphs)
    {
        float x = Gap, y = Gap, row = 0;
        foreach (int i in Enumerable.Range(0, glyphs.Length).OrderByDescending(i => glyphs[i].Box.Height * m_Scales[i]))
        {
            SKRect box = glyphs[i].Box;
            float scale = m_Scales[i];
            float width = MathF.Ceiling(box.Width * scale) + 2, height = MathF.Ceiling(box.Height * scale) + 2;
            if (x + width + Gap > Width)
            {
                x = Gap;
                y += row + Gap;
                row = 0;
            }
            m_Places[i] = SKRect.Create(x, y, width, height);
            m_Origins[i] = new SKPoint(1 - box.Left * scale, 1 - box.Top * scale);
            x += width + Gap;
            row = MathF.Max(row, height);
        }
        return (int)(y + row + Gap);
    }

    static SKRect[] Cut(SKPixmap pixels, SKRectI place)
    {
        ReadOnlySpan<byte> all = pixels.GetPixelSpan();
        List<SKRect> pieces = [];
        int rows = Math.Clamp(place.Height / LowestRow, 1, MostRows);
        for (int row = 0; row < rows; row++)
        {
            int top = place.Top + place.Height * row / rows, bottom = place.Top + place.Height * (row + 1) / rows;
            // Each row becomes up to two pieces: one before its widest gap and one behind it.
            int left = -1, last = -1, gapFrom = 0, gapTo = 0;
            for (int x = place.Left; x < place.Right; x++)
            {
                if (IsAir(all, pixels.RowBytes, x, top, bottom)) continue;
                if (left < 0) left = x;
                else if (x - last - 1 > gapTo - gapFrom) (gapFrom, gapTo) = (last + 1, x);
                last = x;
            }
            if (left < 0) continue;
            if (gapTo - gapFrom < place.Width / MostRows) gapFrom = gapTo = last + 1;
            pieces.Add(new SKRect(left, top, gapFrom, bottom));
            if (gapTo <= last) pieces.Add(new SKRect(gapTo, top, last + 1, bottom));
        }
        return [.. pieces];
    }

    static bool IsAir(ReadOnlySpan<byte> pixels, int rowBytes, int x, int top, int bottom)
    {
        for (int y = top; y < bottom; y++)
            if (pixels[y * rowBytes + 4 * x + 3] > Faint) return false;
        return true;
    }

    static (string, SKRect, Action<SKCanvas>) Glyph(ArtLibrary art, string name)
    {
        if (LightGlyphs.Find(name) is { } light) return (name, light.Box, light.Draw);
        PartSkin[]? skins = art.Try(() => art.Skins(name, art.Palettes.Common), name);
        if (skins is null || skins.Length == 0) return (name, SKRect.Create(1, 1), static _ => { });
        float outline = art.Parts.Find(name).Slots[0].Name == "icon" ? SymbolOutline : Outline;
        SKRect box = skins[0].Bounds;
        foreach (PartSkin skin in skins) box = SKRect.Union(box, skin.Bounds);
        return (name, SKRect.Inflate(box, outline, outline), Draw);

        void Draw(SKCanvas canvas)
        {
            using SKPaint paint = Paints.Round();
            PartSkin.DrawAll(canvas, paint, skins, outline);
        }
    }

    public void Dispose() => Image.Dispose();
}
