using SkiaSharp;

namespace Tyrmoria.Engine;

public enum FontWeight { Medium, Bold, Black, BlackItalic }

/// <summary>The game's own fonts, and the system's for characters that they lack.</summary>
public static class Fonts
{
    static readonly Dictionary<FontWeight, FontFace> s_Own = [];
    static readonly Dictionary<(int Character, bool IsHeavy, GameLanguage Language), FontFace?> s_ForCharacter = [];

    /// <summary>Whether the fonts on this machine have a glyph for each character of the text.</summary>
    public static bool CanWrite(string text) => text.EnumerateRunes().All(static rune => For(FontWeight.Medium, rune.Value).Has(rune.Value));

    /// <summary>
    /// Whether the fonts on this machine have the characters of this language. At the first start the result decides
    /// which language is chosen, so nothing here may read the active language.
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
    /// <param name="language">decides how signs look that Chinese and Japanese share; null for the game's language</param>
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
    /// In Chinese and Japanese, “quotation marks” and dots are as wide as a sign, and dots stand at half its height. Latin ones would look lost there.
    /// </summary>
    static bool IsWideHere(int character, GameLanguage? language) => character is '“' or '”' or '…'
        && (language ?? Localization.Instance.ActiveLanguage) is GameLanguage.ChineseSimplified or GameLanguage.ChineseTraditional or GameLanguage.Japanese;

    /// <summary>Joiners and direction marks. They affect their neighbours, but aren't drawn themselves.</summary>
    static bool IsInvisible(int character) =>
        character is >= 0x200b and <= 0x200f or >= 0x2028 and <= 0x202e or >= 0x2060 and <= 0x206f or >= 0xfe00 and <= 0xfe0f;

    /// <summary>Returns null also for an incomplete file, which may still list its characters but lack their shapes.</summary>
    static SKTypeface? ReadWhole(string file)
    {
        if (SystemFonts.Read(file) is not { } typeface) return null;
        using SKFont font = new(typeface);
        using SKPath? letter = font.GetGlyphPath(font.GetGlyph('A'));
        return letter is { IsEmpty: false } ? typeface : null;
    }

    /// <summary>Replaces a broken font: by one of another weight, or else by a system font.</summary>
    static SKTypeface AnyFont()
    {
        foreach (string file in Enum.GetValues<FontWeight>().Select(FileOf).Concat(SystemFonts.Files))
            if (ReadWhole(file) is { } typeface) return typeface;
        return SKTypeface.Default;
    }
}
