using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>How some letters look, apart from their size.</summary>
/// <param name="Bottom">the colour at their lower edge, for a gradient; otherwise null</param>
/// <param name="Outline">width of the dark line around them at the style's own size; 0 for none</param>
/// <param name="Link">the value of the link that a click on them opens; otherwise null</param>
/// <param name="IsWord">a word inside a text of another look</param>
sealed record TextLook(FontWeight Weight, SKColor Colour, SKColor? Bottom = null,
    float Outline = 0, SKColor Ink = default, string? Link = null, bool IsWord = false);

/// <summary>A text style of the theme.</summary>
/// <param name="IsOnCream">for words on panels and cards</param>
sealed record TextStyle(float Size, TextLook Look, bool IsOnCream = false);
