using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The glyphs of a piece of text and their positions, for font size 1.</summary>
/// <param name="Clusters">for each glyph, the index of the character that it belongs to</param>
sealed record ShapedText(ushort[] Glyphs, float[] Advances, SKPoint[] Offsets, int[] Clusters);

/// <summary>A typeface. It shapes texts independently of their size, and knows which characters it has.</summary>
sealed class FontFace
{
    /// <summary>Size of the cache of shaped texts. It is limited because countdowns add a new text each second.</summary>
    const int MostTexts = 4000;

    /// <summary>
    /// The shaper reads the font file in place, so the stream has to live as long as the font. Usually the file is in memory already. A copy for each
    /// face of a file with Chinese and Japanese signs would take 20 MB.
    /// </summary>
    readonly SKStreamAsset m_File;
    readonly byte[]? m_Copy;
    readonly Font m_Shaper;
    readonly float m_Units;
    readonly Dictionary<string, ShapedText> m_Shaped = [];
    readonly Dictionary<int, SKFont> m_Sizes = [];

    public FontFace(SKTypeface typeface)
    {
        Typeface = typeface;
        m_File = typeface.OpenStream(out int index);
        nint memory = m_File.GetMemoryBase();
        if (memory == 0)
        {
            m_Copy = GC.AllocateUninitializedArray<byte>(m_File.Length, pinned: true);
            m_File.Read(m_Copy, m_Copy.Length);
            memory = Marshal.UnsafeAddrOfPinnedArrayElement(m_Copy, 0);
        }
        using Blob blob = new(memory, m_File.Length, MemoryMode.ReadOnly);
        using Face face = new(blob, (uint)index) { UnitsPerEm = typeface.UnitsPerEm };
        m_Units = typeface.UnitsPerEm;
        m_Shaper = new Font(face);
        m_Shaper.SetScale(typeface.UnitsPerEm, typeface.UnitsPerEm);
        m_Shaper.SetFunctionsOpenType();
    }

    public SKTypeface Typeface { get; }

    public bool Has(int character) => At(16).GetGlyph(character) != 0;

    /// <summary>The font at this size, rounded to a quarter.</summary>
    public SKFont At(float size)
    {
        int step = (int)MathF.Round(size * 4);
        if (m_Sizes.TryGetValue(step, out SKFont? font)) return font;
        return m_Sizes[step] = new SKFont(Typeface, step / 4f)
        {
            Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias
        };
    }

    public ShapedText Shape(string text)
    {
        if (m_Shaped.TryGetValue(text, out ShapedText? known)) return known;
        if (m_Shaped.Count >= MostTexts) m_Shaped.Clear();
        using HarfBuzzSharp.Buffer buffer = new();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        m_Shaper.Shape(buffer);
        ReadOnlySpan<GlyphInfo> infos = buffer.GetGlyphInfoSpan();
        ReadOnlySpan<GlyphPosition> places = buffer.GetGlyphPositionSpan();
        ShapedText shaped = new(new ushort[infos.Length], new float[infos.Length], new SKPoint[infos.Length], new int[infos.Length]);
        for (int i = 0; i < infos.Length; i++)
        {
            shaped.Glyphs[i] = (ushort)infos[i].Codepoint;
            shaped.Clusters[i] = (int)infos[i].Cluster;
            shaped.Advances[i] = places[i].XAdvance / m_Units;
            shaped.Offsets[i] = new SKPoint(places[i].XOffset / m_Units, -places[i].YOffset / m_Units);
        }
        return m_Shaped[text] = shaped;
    }
}
