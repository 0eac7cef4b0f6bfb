using System.Text;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>What neighbours say, a file for each language. Where there is none, they speak English.</summary>
static class Sayings
{
    public const string English = "en";

    static readonly Dictionary<string, Lazy<JsonObject>> s_Files = ContentFolder.Files("server/chat", "*.json")
        .Select(static file => Path.GetFileNameWithoutExtension(file))
        .ToDictionary(static language => language, static language => new Lazy<JsonObject>(() => ServerSource.Read($"chat/{language}")));

    public static bool Has(string language) => s_Files.ContainsKey(language);

    public static JsonObject In(string language) => (s_Files.GetValueOrDefault(language) ?? s_Files[English]).Value;

    /// <summary>The words of a sentence with one blank around each: " i m new ".</summary>
    public static string Words(string sentence)
    {
        StringBuilder words = new(" ");
        foreach (char letter in sentence)
            if (char.IsLetterOrDigit(letter) || char.GetUnicodeCategory(letter) is System.Globalization.UnicodeCategory.NonSpacingMark)
                words.Append(char.ToLowerInvariant(letter));
            else if (words[^1] != ' ') words.Append(' ');
        return words[^1] == ' ' ? words.ToString() : words.Append(' ').ToString();
    }

    /// <summary>A topic is a whole word, or several. Chinese and Japanese have no blanks between theirs.</summary>
    /// <param name="words">of what was heard, as <see cref="Words"/> gives them</param>
    public static bool IsHeard(string topic, string heard, string words) =>
        topic.Length > 0 && (!char.IsLetterOrDigit(topic[0]) || topic[0] is >= '\u3040' and <= '\u9fff' ? heard.Contains(topic, StringComparison.Ordinal)
            : words.Contains(Words(topic), StringComparison.Ordinal));
}
