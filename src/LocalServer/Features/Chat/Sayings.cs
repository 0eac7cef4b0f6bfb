using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What neighbours say, one file for each language. Their lines are stored in English and translated for each reader, so that friends who have chosen different
/// languages read the same conversation.
/// </summary>
static class Sayings
{
    public const string English = "en";

    /// <summary>Separates a sentence from the name of the player whom it addresses.</summary>
    const char To = '\n';

    static readonly Dictionary<string, Lazy<JsonObject>> s_Files = ContentFolder.Files("server/chat", "*.json")
        .Select(static file => Path.GetFileNameWithoutExtension(file))
        .ToDictionary(static language => language, static language => new Lazy<JsonObject>(() => ServerSource.Read($"chat/{language}")));

    static readonly Dictionary<string, Lazy<Dictionary<string, string>>> s_Translations =
        s_Files.Keys.ToDictionary(static language => language, static language => new Lazy<Dictionary<string, string>>(() => Translate(language)));

    public static bool Has(string language) => s_Files.ContainsKey(language);

    public static JsonObject In(string language) => (s_Files.GetValueOrDefault(language) ?? s_Files[English]).Value;

    /// <summary>The English sentences: the chat is stored in them.</summary>
    public static JsonObject Kept => In(English);

    public static string Address(string sentence, string player) => $"{sentence}{To}{player}";

    /// <summary>Translates a stored sentence. One that is in no file any more is returned as it was stored.</summary>
    public static string Tell(string kept, string language)
    {
        string[] parts = kept.Split(To, 2);
        string told = s_Translations.GetValueOrDefault(language)?.Value.GetValueOrDefault(parts[0]) ?? parts[0];
        return parts.Length > 1 ? told.Replace("PLAYER", parts[1], StringComparison.Ordinal) : told;
    }

    /// <summary>The sentence of a line, without the name of its speaker.</summary>
    public static string Words(string line) => line[(line.IndexOf(':') + 1)..].Trim();

    /// <summary>Maps the English sentences to those of another language. All files have the same order as the English one.</summary>
    static Dictionary<string, string> Translate(string language)
    {
        Dictionary<string, string> all = [];
        foreach (string part in (string[])["common", "guild"]) Pair(Kept[part], In(language)[part], Words);
        foreach (string part in (string[])["newcomer", "answers"]) Pair(Kept[part], In(language)[part], static line => line);
        return all;

        void Pair(JsonNode? kept, JsonNode? told, Func<string, string> read)
        {
            if (kept is JsonObject parts)
                foreach ((string key, JsonNode? part) in parts) Pair(part, (told as JsonObject)?[key], read);
            else if (kept is JsonArray list)
                foreach ((int index, JsonNode? entry) in list.Index()) Pair(entry, told is JsonArray same && index < same.Count ? same[index] : null, read);
            else if (kept is not null && told is JsonValue)
                all[read((string)kept!)] = read((string)told!);
        }
    }
}
