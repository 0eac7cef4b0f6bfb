using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// All drawings that effects use, in light colours on one bitmap: hundreds of particles are then a single drawing call, each
/// in its own colour.
/// </summary>
sealed class GlyphAtlas : IDisposable
{
    const int Width = 1024, Gap = 2;
    const float SymbolOutline = 9, Outline = 4;

    readonly SKRect[] m_Places;
    readonly SKPoint[] m_Origins;

    public GlyphAtlas(ArtLibrary art, IReadOnlyList<string> names, float scale)
    {
        Scale = scale;
        m_Places = new SKRect[names.Count];
        m_Origins = new SKPoint[names.Count];
        (string Name, SKRect Box, Action<SKCanvas> Draw)[] glyphs = [.. names.Select(name => Glyph(art, name))];
        int height = Arrange(glyphs, scale);
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Width, height));
        for (int i = 0; i < glyphs.Length; i++)
        {
            int saved = surface.Canvas.Save();
            surface.Canvas.ClipRect(m_Places[i]);
            surface.Canvas.Translate(m_Places[i].Left + m_Origins[i].X, m_Places[i].Top + m_Origins[i].Y);
            surface.Canvas.Scale(scale);
            glyphs[i].Draw(surface.Canvas);
            surface.Canvas.RestoreToCount(saved);
        }
        Image = surface.Snapshot();
    }

    public SKImage Image { get; }
    public float Scale { get; }

    public SKRect Place(int glyph) => m_Places[glyph];

    /// <summary>The glyph's own middle, from the corner of its place.</summary>
    public SKPoint Origin(int glyph) => m_Origins[glyph];

    /// <summary>Side by side in rows, the highest first.</summary>
    int Arrange((string Name, SKRect Box, Action<SKCanvas> Draw)[] glyphs, float scale)
    {
        float x = Gap, y = Gap, row = 0;
        foreach (int i in Enumerable.Range(0, glyphs.Length).OrderByDescending(i => glyphs[i].Box.Height))
        {
            SKRect box = glyphs[i].Box;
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
