using SkiaSharp;

namespace Tyrmoria.Engine;

public enum FontWeight { Medium, Bold, Black, BlackItalic }

/// <summary>The game's own fonts, and the system's for characters that they lack.</summary>
public static class Fonts
{
    static readonly Dictionary<FontWeight, FontFace> s_Own = [];
    static readonly Dictionary<(int Character, bool IsHeavy, GameLanguage Language), FontFace?> s_ForCharacter = [];

    /// <summary>Whether this machine has a picture for each letter.</summary>
    public static bool CanWrite(string text) => text.EnumerateRunes().All(static rune => For(FontWeight.Medium, rune.Value).Has(rune.Value));

    /// <summary>
    /// Whether whoever chooses this language could read it. The first language is chosen by this answer, so nothing here may ask for the active one.
    /// </summary>
    public static bool CanWrite(GameLanguage language) =>
        Localization.LettersOf(language).EnumerateRunes().All(rune => For(FontWeight.Medium, rune.Value, language).Has(rune.Value));

    internal static FontFace Get(FontWeight weight)
    {
        if (s_Own.TryGetValue(weight, out FontFace? face)) return face;
        SKTypeface? typeface = ReadWhole(FileOf(weight));
        if (typeface is null) Log.Error($"{FileOf(weight)}: expected a font");
        return s_Own[weight] = new FontFace(typeface ?? AnyFont());
    }

    static string FileOf(FontWeight weight) => Path.Combine(AppContext.BaseDirectory, "fonts", $"Roboto-{weight}.ttf");

    /// <summary>The game's font of that weight, or one that has this character.</summary>
    /// <param name="language">signs look different in Chinese and in Japanese; none is the game's</param>
    internal static FontFace For(FontWeight weight, int character, GameLanguage? language = null)
    {
        FontFace wanted = Get(weight);
        if (IsWideHere(character, language) && For(weight, '一', language) is { } wide && wide.Has(character)) return wide;
        if (character < 0x250 || IsInvisible(character) || wanted.Has(character)) return wanted;
        var key = (character, weight != FontWeight.Medium, Language: language ?? Localization.Instance.ActiveLanguage);
        if (!s_ForCharacter.TryGetValue(key, out FontFace? other)) s_ForCharacter[key] = other = SystemFonts.Find(character, key.Item2, key.Language);
        return other ?? wanted;
    }

    /// <summary>
    /// “Quotation marks” and dots are as wide as a sign in Chinese and Japanese, and the dots stand at half its height. Latin ones look lost there.
    /// </summary>
    static bool IsWideHere(int character, GameLanguage? language) => character is '“' or '”' or '…'
        && (language ?? Localization.Instance.ActiveLanguage) is GameLanguage.ChineseSimplified or GameLanguage.ChineseTraditional or GameLanguage.Japanese;

    /// <summary>Joiners and direction marks: they shape their neighbours, nobody draws them.</summary>
    static bool IsInvisible(int character) =>
        character is >= 0x200b and <= 0x200f or >= 0x2028 and <= 0x202e or >= 0x2060 and <= 0x206f or >= 0xfe00 and <= 0xfe0f;

    /// <summary>Of half a file the names of the letters may be there, but not their shapes.</summary>
    static SKTypeface? ReadWhole(string file)
    {
        if (SystemFonts.Read(file) is not { } typeface) return null;
        using SKFont font = new(typeface);
        using SKPath? letter = font.GetGlyphPath(font.GetGlyph('A'));
        return letter is { IsEmpty: false } ? typeface : null;
    }

    /// <summary>In place of a broken one: of another weight, else one of the system.</summary>
    static SKTypeface AnyFont()
    {
        foreach (string file in Enum.GetValues<FontWeight>().Select(FileOf).Concat(SystemFonts.Files))
            if (ReadWhole(file) is { } typeface) return typeface;
        return SKTypeface.Default;
    }
}
