using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tyrmoria.DevTools;

/// <summary>
/// Every other language has the terms of the English texts, with the same places for numbers and names and the same markup. They may stand
/// in another order. A text that nobody has translated yet is empty, and shown in English.
/// </summary>
sealed partial class LanguagesMatch : ICheck
{
    const string English = "texts/en.json";

    public IEnumerable<string> Run(JsonElement balance) => ContentFolder.Files("texts", "*.json").Where(static file => file != English)
        .SelectMany(static file => Compare(file, TextFiles.English, TextsFile.Parse(ContentFolder.ReadText(file), file)));

    public static IEnumerable<string> Compare(string file, IReadOnlyDictionary<string, string> english, IReadOnlyDictionary<string, string> other)
    {
        foreach (string term in english.Keys.Except(other.Keys)) yield return $"{file}: '{term}' is missing";
        foreach (string term in other.Keys.Except(english.Keys)) yield return $"{file}: '{term}' is no term of the game";
        foreach ((string term, string text) in other)
        {
            if (text.Length == 0 || !english.TryGetValue(term, out string? original)) continue;
            string[] wanted = Marks(original), found = Marks(text);
            if (!wanted.SequenceEqual(found)) yield return $"{file} of '{term}': has {Tell(found)} in place of {Tell(wanted)}";
        }
    }

    static string[] Marks(string text) => [.. Mark().Matches(text).Select(static mark => mark.Value).Order(StringComparer.Ordinal)];
    static string Tell(string[] marks) => marks.Length == 0 ? "nothing" : string.Join(' ', marks);

    /// <summary>"{0}", "{effect1.impact1.value}", and tags such as "&lt;b&gt;".</summary>
    [GeneratedRegex(@"\{[^{}]*\}|</?[a-zA-Z][^<>]*>")]
    private static partial Regex Mark();
}
