using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A text that is ready to be drawn: letters in their places, kept as long as nothing changes.</summary>
sealed class TypesetText : IDisposable
{
    /// <param name="Letter">the index of the character, if each is drawn separately; otherwise -1</param>
    readonly record struct Part(SKTextBlob Blob, TextLook Look, float Baseline, int Letter);

    /// <summary>Height of a line, and where its letters stand in it, as shares of the size.</summary>
    public const float LineHeight = 1.28f;
    const float CapitalsMiddle = 0.355f;
    const float SmallWord = 22;

    static readonly SKPaint s_Fill = new() { IsAntialias = true };
    static readonly SKPaint s_Outline = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round };
    static readonly Dictionary<(SKColor, SKColor, float), SKShader> s_Gradients = [];

    readonly List<Part> m_Parts = [];
    readonly List<(SKPoint Place, ushort Glyph, int Letter)> m_Glyphs = [];
    float m_Size, m_Scale;

    /// <param name="visible">how many characters are shown, for a text that is being typed</param>
    /// <param name="isSplit">whether each character is drawn separately, so that each can fade</param>
    /// <param name="fullSize">the style's size: outlines become thinner with a text that has shrunk</param>
    public void Set(Typesetter text, float width, Align align, int visible, bool isSplit, float fullSize)
    {
        Clear();
        m_Size = text.Size;
        m_Scale = m_Size / fullSize;
        for (int i = 0; i < text.Lines.Count; i++)
        {
            TextLine line = text.Lines[i];
            float x = Left(line, m_Size, width, align);
            float baseline = Baseline(i, m_Size);
            for (int at = line.First; at < line.End;)
            {
                int piece = text.Clusters[at].Piece, end = at;
                while (end < line.End && text.Clusters[end].Piece == piece) end++;
                if (piece >= 0) x = Add(text.Pieces[piece], text.Clusters[at].Start, text.Clusters[end - 1].End, x, baseline, visible, isSplit);
                at = end;
            }
            if (i == text.Lines.Count - 1 && text.CutSign is { } sign && visible >= text.FittingCharacters) Add(sign, 0, 1, x, baseline, int.MaxValue, isSplit);
        }
    }

    public static float Baseline(int line, float size) => line * size * LineHeight + size * (LineHeight / 2 + CapitalsMiddle);

    public static float Left(TextLine line, float size, float width, Align align) =>
        align == Align.Centre ? (width - line.Width * size) / 2 : align == Align.End ? width - line.Width * size : 0;

    float Add(TextPiece piece, int start, int end, float x, float baseline, int visible, bool isSplit)
    {
        ShapedText shaped = piece.Shaped;
        for (int i = 0; i < shaped.Glyphs.Length; i++)
        {
            int letter = piece.Start + shaped.Clusters[i];
            if (letter < start || letter >= end) continue;
            SKPoint offset = shaped.Offsets[i];
            if (letter < visible) m_Glyphs.Add((new SKPoint(x + offset.X * m_Size, offset.Y * m_Size), shaped.Glyphs[i], letter));
            x += shaped.Advances[i] * m_Size;
        }
        for (int first = 0; first < m_Glyphs.Count;)
        {
            int last = m_Glyphs.Count;
            if (isSplit)
                for (last = first + 1; last < m_Glyphs.Count && m_Glyphs[last].Letter == m_Glyphs[first].Letter;) last++;
            AddBlob(piece, first, last, baseline, isSplit ? m_Glyphs[first].Letter : -1);
            first = last;
        }
        m_Glyphs.Clear();
        return x;
    }

    void AddBlob(TextPiece piece, int first, int last, float baseline, int letter)
    {
        using SKTextBlobBuilder builder = new();
        SKPositionedRunBuffer run = builder.AllocatePositionedRun(piece.Face.At(m_Size), last - first);
        for (int i = first; i < last; i++)
        {
            run.Glyphs[i - first] = m_Glyphs[i].Glyph;
            run.Positions[i - first] = m_Glyphs[i].Place;
        }
        if (builder.Build() is { } blob) m_Parts.Add(new Part(blob, piece.Look, baseline, letter));
    }

    public void Draw(SKCanvas canvas, float alpha, float[]? letterAlpha = null)
    {
        foreach (Part part in m_Parts)
            if (part.Look.Outline > 0) DrawOutline(canvas, part, alpha * AlphaOf(part, letterAlpha));
        foreach (Part part in m_Parts) DrawLetters(canvas, part, alpha * AlphaOf(part, letterAlpha));
    }

    static float AlphaOf(Part part, float[]? letters) => letters is not null && part.Letter >= 0 && part.Letter < letters.Length ? letters[part.Letter] : 1;

    void DrawOutline(SKCanvas canvas, Part part, float alpha)
    {
        float width = part.Look.Outline * m_Scale;
        // With a full outline, the letters of a highlighted word would run together in small text.
        if (part.Look.IsWord && m_Size < SmallWord) width /= 2;
        s_Outline.StrokeWidth = width * 2;
        // The outline also lies behind the letters. If it faded at their pace, it would shine through them as a dark smudge.
        s_Outline.Color = part.Look.Ink.Fade(alpha * alpha * alpha);
        // A second copy, a little lower, makes the outline heavier below, so that the letters look thick.
        canvas.DrawText(part.Blob, 0, part.Baseline + width * 0.55f, s_Outline);
        canvas.DrawText(part.Blob, 0, part.Baseline, s_Outline);
    }

    void DrawLetters(SKCanvas canvas, Part part, float alpha)
    {
        s_Fill.Color = part.Look.Colour.Fade(alpha);
        if (part.Look.Bottom is not { } bottom)
        {
            canvas.DrawText(part.Blob, 0, part.Baseline, s_Fill);
            return;
        }
        s_Fill.Shader = Gradient(part.Look.Colour, bottom, m_Size);
        canvas.Translate(0, part.Baseline);
        canvas.DrawText(part.Blob, 0, 0, s_Fill);
        canvas.Translate(0, -part.Baseline);
        s_Fill.Shader = null;
    }

    static SKShader Gradient(SKColor top, SKColor bottom, float size)
    {
        var key = (top, bottom, size);
        if (s_Gradients.TryGetValue(key, out SKShader? shader)) return shader;
        return s_Gradients[key] = SKShader.CreateLinearGradient(new SKPoint(0, -0.72f * size), default, [top, bottom], SKShaderTileMode.Clamp);
    }

    void Clear()
    {
        foreach (Part part in m_Parts) part.Blob.Dispose();
        m_Parts.Clear();
    }

    public void Dispose() => Clear();
}
