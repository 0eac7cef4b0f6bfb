using SkiaSharp;

namespace Tyrmoria.Engine;

public enum FontWeight { Medium, Bold, Black, BlackItalic }

/// <summary>The game's own fonts, and the system's for characters that they lack.</summary>
public static class Fonts
{
    static readonly Dictionary<FontWeight, FontFace> s_Own = [];
    static readonly Dictionary<int, FontFace?> s_ForCharacter = [];
    static readonly List<FontFace> s_Others = [];
    static List<string>? s_Files;

    /// <summary>Whether this machine has a picture for each letter.</summary>
    public static bool CanWrite(string text) => text.EnumerateRunes().All(static rune => For(Get(FontWeight.Medium), rune.Value).Has(rune.Value));

    internal static FontFace Get(FontWeight weight)
    {
        if (s_Own.TryGetValue(weight, out FontFace? face)) return face;
        SKTypeface? typeface = ReadWhole(FileOf(weight));
        if (typeface is null) Log.Error($"{FileOf(weight)}: expected a font");
        return s_Own[weight] = new FontFace(typeface ?? AnyFont());
    }

    static string FileOf(FontWeight weight) => Path.Combine(AppContext.BaseDirectory, "fonts", $"Roboto-{weight}.ttf");

    /// <summary>The wanted font, or one that has this character.</summary>
    internal static FontFace For(FontFace wanted, int character)
    {
        if (character < 0x250 || IsInvisible(character) || wanted.Has(character)) return wanted;
        if (!s_ForCharacter.TryGetValue(character, out FontFace? other)) s_ForCharacter[character] = other = Search(character);
        return other ?? wanted;
    }

    /// <summary>Joiners and direction marks: they shape their neighbours, nobody draws them.</summary>
    static bool IsInvisible(int character) => character is >= 0x200b and <= 0x200f or >= 0x2028 and <= 0x202e or >= 0x2060 and <= 0x206f or >= 0xfe00 and <= 0xfe0f;

    static FontFace? Search(int character)
    {
        foreach (FontFace face in s_Others)
            if (face.Has(character)) return face;
        if (SKFontManager.Default.MatchCharacter(character) is { } match && Has(match, character)) return Keep(match);
        // A system without a font service still has files.
        s_Files ??= SystemFontFiles();
        foreach (string file in s_Files)
        {
            using SKTypeface? typeface = Read(file);
            if (typeface is not null && Has(typeface, character)) return Keep(SKTypeface.FromFile(file));
        }
        return null;
    }

    static bool Has(SKTypeface typeface, int character)
    {
        using SKFont font = new(typeface);
        return font.GetGlyph(character) != 0;
    }

    static FontFace Keep(SKTypeface typeface)
    {
        FontFace face = new(typeface);
        s_Others.Add(face);
        return face;
    }

    static SKTypeface? Read(string file)
    {
        try { return File.Exists(file) ? SKTypeface.FromFile(file) : null; }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>Of half a file the names of the letters may be there, but not their shapes.</summary>
    static SKTypeface? ReadWhole(string file)
    {
        if (Read(file) is not { } typeface) return null;
        using SKFont font = new(typeface);
        using SKPath? letter = font.GetGlyphPath(font.GetGlyph('A'));
        return letter is { IsEmpty: false } ? typeface : null;
    }

    /// <summary>In place of a broken one: of another weight, else one of the system.</summary>
    static SKTypeface AnyFont()
    {
        foreach (string file in Enum.GetValues<FontWeight>().Select(FileOf).Concat(s_Files ??= SystemFontFiles()))
            if (ReadWhole(file) is { } typeface) return typeface;
        return SKTypeface.Default;
    }

    static List<string> SystemFontFiles()
    {
        string[] folders =
        [
            "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
            Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".fonts"),
        ];
        EnumerationOptions options = new() { RecurseSubdirectories = true, IgnoreInaccessible = true };
        List<string> files = [];
        foreach (string folder in folders)
            if (Directory.Exists(folder)) files.AddRange(Directory.EnumerateFiles(folder, "*", options).Where(static file => Path.GetExtension(file) is ".ttf" or ".otf" or ".ttc"));
        files.Sort(StringComparer.Ordinal);
        return files;
    }
}
