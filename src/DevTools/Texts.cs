namespace Tyrmoria.DevTools;

/// <summary>The English texts from the content's files, without the game's own way of choosing and downloading them.</summary>
static class Texts
{
    static readonly Dictionary<string, string> s_English = TextsFile.Read(TextsFile.English);

    /// <summary>The text of a key, or the key itself as words if there is no text yet.</summary>
    public static string Get(string key)
    {
        if (s_English.TryGetValue(key, out string? text)) return text;
        string words = key.Replace("unit_", "").Replace("ability_", "").Replace('_', ' ');
        return words.Length == 0 ? key : char.ToUpperInvariant(words[0]) + words[1..];
    }
}
