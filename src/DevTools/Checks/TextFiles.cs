using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>No text begins or ends with a blank or has two in a row, none of the English ones is empty, and no key is in a file twice.</summary>
sealed class TextFiles : ICheck
{
    public static Dictionary<string, string> English => TextsFile.Read(TextsFile.English);

    public IEnumerable<string> Run(JsonElement balance) => TextsFile.Shipped
        .SelectMany(static file => TextsFile.Read(file)
            .Select(text => (File: file, text.Key, Problem: Problem(text.Value, mayBeEmpty: file != TextsFile.English))))
        .Where(static text => text.Problem is not null).Select(static text => $"{text.File} of '{text.Key}': {text.Problem}")
        .Concat(TextsFile.Shipped.SelectMany(static file => Doubles(ContentFolder.ReadText(file)!).Select(term => $"{file}: '{term}' is there twice")));

    public static IEnumerable<string> Doubles(string texts) => Helper.ParseJsonArray(texts).Select(static entry => (string)entry!["key"]!)
        .CountBy(static term => term).Where(static term => term.Value > 1).Select(static term => term.Key);

    static string? Problem(string text, bool mayBeEmpty)
    {
        if (text.Length == 0) return mayBeEmpty ? null : "it is empty";
        // The separator between the groups of a long number may be a blank.
        if (text == " ") return null;
        if (text[0] == ' ' || text[^1] == ' ') return "it begins or ends with a blank";
        return text.Contains("  ", StringComparison.Ordinal) ? "two blanks in a row" : null;
    }
}
