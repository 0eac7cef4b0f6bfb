using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tyrmoria.DevTools;

/// <summary>
/// Every other language has the same placeholders for numbers and names as the English texts, and the same markup. They may stand in another order. A text that
/// isn't translated yet is empty or missing, and shown in English.
/// </summary>
sealed partial class LanguagesMatch : ICheck
{
    public IEnumerable<string> Run(JsonElement balance) => TextsFile.Shipped.Where(static file => file != TextsFile.English)
        .SelectMany(static file => Compare(file, TextFiles.English, TextsFile.Read(file)));

    public static IEnumerable<string> Compare(string file, IReadOnlyDictionary<string, string> english, IReadOnlyDictionary<string, string> other)
    {
        foreach ((string term, string text) in other)
        {
            if (text.Length == 0 || !english.TryGetValue(term, out string? original)) continue;
            if (!Fits(text, original))
                yield return $"{file} of '{term}': has {Tell(Marks(text))} in place of {Tell(Marks(original))}; 'texts renew' leaves it to the translators";
        }
    }

    public static bool Fits(string translation, string english) => Marks(english).SequenceEqual(Marks(translation));

    static string[] Marks(string text) => [.. Mark().Matches(text).Select(static mark => mark.Value).Order(StringComparer.Ordinal)];
    static string Tell(string[] marks) => marks.Length == 0 ? "nothing" : string.Join(' ', marks);

    /// <summary>"{0}", "{effect1.impact1.value}", and tags such as "&lt;b&gt;".</summary>
    [GeneratedRegex(@"\{[^{}]*\}|</?[a-zA-Z][^<>]*>")]
    private static partial Regex Mark();
}
