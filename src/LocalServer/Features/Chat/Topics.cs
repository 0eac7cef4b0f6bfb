using System.Text;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Finds out what a player who writes in the chat wants to know. A single word says little: "my boss is ill" asks nothing about the boss.</summary>
/// <param name="sayings">the file of the player's language, which explains how its phrases are written</param>
sealed partial class Topics(JsonObject sayings)
{
    /// <summary>The topic of a question that fits no other topic.</summary>
    public const string Unknown = "else";

    /// <summary>Letters with marks, and the plain ones that people type instead when they are in a hurry; "ё" is hardly ever typed in Russian.</summary>
    static readonly Dictionary<char, char> s_Plain = new[]
    {
        "aàáâãäåăąảạấầẩẫậắằẳẵặ", "cçć", "dđ", "eèéêëęẻẽẹếềểễệ", "iìíîïỉĩị", "lł", "nñń", "oòóôõöơỏọốồổỗộớờởỡợ", "sś", "uùúûüưủũụứừửữự", "yýỳỷỹỵ", "zźż", "её"
    }.SelectMany(static row => row[1..].Select(letter => (letter, row[0]))).ToDictionary();

    public string? Find(string said)
    {
        string heard = string.Concat(said.Select(static letter => letter is >= '！' and <= '～' ? (char)(letter - '！' + '!') : letter));
        string[] parts = [.. Parts().Split(heard).Select(Words)], questions = [.. Sentences().Matches(heard)
            .Where(sentence => IsQuestion(sentence.Value)).Select(static sentence => Words(sentence.Value))];
        return sayings.Part("asked").FirstOrDefault(topic => questions.Any(question => IsAbout((string)topic.Value!, question))).Key
            ?? sayings.Part("told").FirstOrDefault(topic => parts.Any(part => IsOneOf((string)topic.Value!, part))).Key
            ?? (heard.Contains('?') ? Unknown : null);
    }

    /// <summary>Whether a sentence is a question. Many players leave out the question mark, but "What a fight!" asks nothing.</summary>
    bool IsQuestion(string sentence) => sentence.Contains('?')
        || !sentence.Contains('!') && Parts().Split(sentence).Any(part => IsOneOf(sayings.Text("asking"), Words(part)));

    static bool IsAbout(string topic, string question) =>
        Phrases(topic, question).Any(phrase => Words(phrase).Trim().Split(' ').All(word => Has(question, word)));

    static bool IsOneOf(string phrases, string part) => Phrases(phrases, part).Any(phrase => Fits(phrase, part));

    /// <summary>Splits a list of phrases. If the player has typed no letters with marks, the phrases get plain letters as well.</summary>
    static string[] Phrases(string list, string heard) =>
        (heard.Any(s_Plain.ContainsKey) ? list : string.Concat(list.Select(static letter => s_Plain.GetValueOrDefault(letter, letter)))).Split(", ");

    /// <summary>
    /// The words of a text in small letters with one blank around each: " i m new ". Chinese, Japanese and Korean signs are separated from letters: " 打 boss ".
    /// </summary>
    public static string Words(string text)
    {
        StringBuilder words = new(" ");
        foreach (char letter in text)
        {
            bool isWord = char.IsLetterOrDigit(letter) || letter is '+' or '*'
                || char.GetUnicodeCategory(letter) is System.Globalization.UnicodeCategory.NonSpacingMark;
            if (words[^1] != ' ' && (!isWord || IsSign(words[^1]) != IsSign(letter))) words.Append(' ');
            if (isWord) words.Append(char.ToLowerInvariant(letter));
        }
        return words[^1] == ' ' ? words.ToString() : words.Append(' ').ToString();
    }

    /// <summary>
    /// Whether this is a Chinese, Japanese or Korean sign. Words can't be found there by blanks: Chinese and Japanese have none, and Korean words have endings.
    /// </summary>
    static bool IsSign(char letter) => letter is >= '\u3005' and <= '\u9fff' or >= '\uac00' and <= '\ud7af';

    static bool Has(string sentence, string word) => sentence.Contains(
        word[^1] == '*' ? $" {word[..^1]}" : IsSign(word[0]) ? word : $" {word} ", StringComparison.Ordinal);

    static bool Fits(string phrase, string part)
    {
        string words = Words(phrase);
        if (phrase[0] == '…' && IsSign(words[1])) words = words[1..];
        if (phrase[^1] == '…' && IsSign(words[^2])) words = words[..^1];
        return (phrase[0], phrase[^1]) switch
        {
            ('…', '…') => part.Contains(words, StringComparison.Ordinal),
            ('…', _) => part.EndsWith(words, StringComparison.Ordinal),
            (_, '…') => part.StartsWith(words, StringComparison.Ordinal),
            _ => part == words
        };
    }

    [GeneratedRegex(@"[^.!?…。\n]+[.!?…。\n]*")]
    private static partial Regex Sentences();

    [GeneratedRegex(@"[.!?…。\n,;:、()]+")]
    private static partial Regex Parts();
}
