using System.Globalization;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A width or height as layouts write it: "120", "50%", "fill", or left out: as large as the contents.</summary>
public readonly record struct Length
{
    readonly float m_Fixed, m_Share;

    Length(float size, float share) => (m_Fixed, m_Share) = (size, share);

    public static readonly Length Fill = new(0, 1);
    public static Length Share(float share) => new(0, share);
    public static implicit operator Length(float size) => new(size, 0);

    public bool IsFill => m_Share > 0;
    public bool IsFixed => m_Fixed > 0;

    /// <summary>The length in this room; null if the contents decide.</summary>
    public float? Of(float room) => m_Share > 0 ? float.IsFinite(room) ? room * m_Share : null : m_Fixed > 0 ? m_Fixed : null;

    public static Length? Parse(string text)
    {
        if (text == "fill") return Fill;
        bool share = text.EndsWith('%');
        if (!float.TryParse(share ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) || value < 0) return null;
        return share ? Share(value / 100) : value;
    }
}

/// <summary>The room between a box and its contents: "12", "12 16" (above and below, at the sides) or all four clockwise.</summary>
public readonly record struct Padding(float Top, float Right, float Bottom, float Left)
{
    public static implicit operator Padding(float all) => new(all, all, all, all);

    public float Across => Left + Right;
    public float Down => Top + Bottom;

    public SKRect Inside(SKRect box) =>
        new(box.Left + Left, box.Top + Top, MathF.Max(box.Left + Left, box.Right - Right), MathF.Max(box.Top + Top, box.Bottom - Bottom));
}

/// <summary>Alignment across a row or column. Left and top are its start, right and bottom its end.</summary>
public enum Align { Start = 0, Left = 0, Top = 0, Centre = 1, End = 2, Right = 2, Bottom = 2, Fill = 3 }

/// <summary>Distribution along a row or column in which nothing grows.</summary>
public enum Spread { Start, Centre, End, Between }

[Flags]
public enum Edges { Centre = 0, Left = 1, Right = 2, Top = 4, Bottom = 8 }

public enum Flow { Row, Column, Grid, Stack }
