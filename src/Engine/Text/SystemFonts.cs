/*
 * Finds a face for a character in three steps: faces already opened for the same weight and
 * language, then the platform's font manager, then the font files on disk. Find takes them in that
 * order and records its hits in s_Open, so the slow steps run only for a character that no
 * suitable open face has. Misses aren't recorded here; Fonts.For caches them as null. Fonts also
 * uses Read and Files to load its own fonts and to replace a broken one.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The system's fonts, for characters that the game's own fonts lack. Chinese, Japanese and Korean share signs that each of them draws in its own
/// way, and one file often holds the faces of all three. The player's language decides which face is used.
/// </summary>
static class SystemFonts
{
    const int Heavy = 600, RightRegion = 4, RightWeight = 2, Plain = 1;

    /// <summary>
    /// IsHeavy and Language are what was asked for, not what the face is, so one face can be listed
    /// several times.
    /// </summary>
    static readonly List<(FontFace Face, bool IsHeavy, GameLanguage Language)> s_Open = [];

    public static List<string> Files => field ??= FindFiles();

    public static FontFace? Find(int character, bool isHeavy, GameLanguage language)
    {
        foreach ((FontFace face, bool heavy, GameLanguage of) in s_Open)
            if (heavy == isHeavy && of == language && face.Has(character)) return face;
        if ((Ask(character, isHeavy, language) ?? Search(character, isHeavy, language)) is not { } typeface) return null;
        // Without a match the list returns a default tuple, whose Face is null. Sharing one object
        // matters: Typesetter joins letters into a piece only if their faces are the same
        // instance.
        FontFace found = s_Open.Find(open => open.Face.Typeface.FamilyName == typeface.FamilyName && open.Face.Typeface.FontWeight == typeface.FontWeight).Face
            ?? new FontFace(typeface);
        s_Open.Add((found, isHeavy, language));
        return found;
    }

    /// <summary>
    /// The match is checked for the character again; if it has no glyph, Find goes on to Search.
    /// </summary>
    static SKTypeface? Ask(int character, bool isHeavy, GameLanguage language) =>
        SKFontManager.Default.MatchCharacter(null, isHeavy ? SKFontStyle.Bold : SKFontStyle.Normal, [TagOf(language)], character) is { } match
            && Has(match, character) ? match : null;

    static string TagOf(GameLanguage language) => language switch
    {
        GameLanguage.ChineseSimplified => "zh-Hans",
        GameLanguage.ChineseTraditional => "zh-Hant",
        _ => Localization.GetLocaleKey(language)
    };

    /// <summary>Searches the font files, for systems without a font service.</summary>
    static SKTypeface? Search(int character, bool isHeavy, GameLanguage language)
    {
        // A shared sign needs all 7 points to end the search early. For others 0 is enough, so the
        // first face with the character wins. A face without it gets -1 and is never kept.
        int enough = IsShared(character) ? RightRegion + RightWeight + Plain : 0, most = -1;
        SKTypeface? best = null;
        foreach (string file in Files)
            for (int face = 0; Read(file, face) is { } typeface; face++)
            {
                int worth = Has(typeface, character) ? Worth(typeface, isHeavy, language) : -1;
                if (worth > most)
                {
                    best?.Dispose();
                    (best, most) = (typeface, worth);
                }
                else typeface.Dispose();
                if (most >= enough) return best;
                // In a collection, the loop ends when Read returns null for an index past the last
                // face.
                if (Path.GetExtension(file) != ".ttc") break;
            }
        return best;
    }

    static bool IsShared(int character) => character is >= 0x2e80 and <= 0x9fff or >= 0xac00 and <= 0xd7af or >= 0xff00 and <= 0xffef;

    static int Worth(SKTypeface typeface, bool isHeavy, GameLanguage language)
    {
        string name = typeface.FamilyName;
        string region = language switch
        {
            GameLanguage.Korean => "KR",
            GameLanguage.ChineseSimplified => "SC",
            GameLanguage.ChineseTraditional => "TC",
            _ => "JP"
        };
        // The region outweighs the rest together: for normal Japanese text, a serif "JP" face of
        // weight 400 gets 4 + 2 + 0 = 6, a plain "KR" one 0 + 2 + 1 = 3.
        return (name.EndsWith(region, StringComparison.Ordinal) ? RightRegion : 0) + (typeface.FontWeight >= Heavy == isHeavy ? RightWeight : 0)
            + (name.Contains("Serif", StringComparison.Ordinal) || name.Contains("Mono", StringComparison.Ordinal) ? 0 : Plain);
    }

    static bool Has(SKTypeface typeface, int character)
    {
        using SKFont font = new(typeface);
        return font.GetGlyph(character) != 0;
    }

    public static SKTypeface? Read(string file, int face = 0)
    {
        try { return File.Exists(file) ? SKTypeface.FromFile(file, face) : null; }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException) { return null; }
    }

    static List<string> FindFiles()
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
            if (Directory.Exists(folder))
                files.AddRange(Directory.EnumerateFiles(folder, "*", options).Where(static file => Path.GetExtension(file) is ".ttf" or ".otf" or ".ttc"));
        // Search keeps the first of equally good faces, so the order of the files decides ties.
        files.Sort(StringComparer.Ordinal);
        return files;
    }
}
