using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tyrmoria.DevTools;

/// <summary>
/// Every text is used: by the program, a layout, the balance or the server's files. When a screen is removed, its texts are easily forgotten, and translators
/// would work on them for nothing.
/// </summary>
sealed partial class TextsAreShown : ICheck
{
    /// <summary>Only another server uses these texts: those of the letters that it writes.</summary>
    const string Elsewhere = "mail_";

    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<string> known = [.. BuiltInTexts.All().Where(static found => found.File != "Tyrmoria.DevTools").Select(static found => found.Text)];
        foreach (string name in typeof(UnitRace).Assembly.GetTypes().Where(static type => type.IsEnum).SelectMany(Enum.GetNames))
            known.UnionWith([name, name.ToLowerInvariant()]);
        foreach (string file in (string[])[.. ContentFolder.Files("ui", "*.xml"), .. ContentFolder.Files("server", "*.json")])
            known.UnionWith(Words(ContentFolder.ReadText(file)!));
        known.UnionWith(Words(balance.GetRawText()));

        // For terms like "building_{0}" and "{0}_text": the program adds the rest behind or before.
        string[] first = [.. known.Where(static text => text.Length > 4 && text[^1] == '_'), Elsewhere],
            last = [.. known.Where(static text => text.Length > 4 && text[0] == '_')];
        foreach (string term in TextFiles.English.Keys)
            if (!term.Contains(' ') && !first.Any(term.StartsWith) && !IsKnown(term) && !known.Any(text => text.EndsWith($"_{term}", StringComparison.Ordinal)))
                yield return $"{TextsFile.English}: nothing shows '{term}'";

        bool IsKnown(string term) => known.Contains(term) || known.Contains(term.TrimEnd("0123456789_".ToCharArray()))
            || last.Any(end => term.EndsWith(end, StringComparison.Ordinal) && IsKnown(term[..^end.Length]));
    }

    static IEnumerable<string> Words(string text) => Word().Matches(text).Select(static word => word.Value);

    [GeneratedRegex(@"\w+")] private static partial Regex Word();
}
