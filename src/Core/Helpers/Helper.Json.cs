using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Unicode;

namespace Tyrmoria.Core;

/// <summary>Small functions that every project needs, one file for each topic. Other projects add their own with extension blocks.</summary>
public static partial class Helper
{
    static readonly JsonDocumentOptions s_Strict = new() { AllowDuplicateProperties = false };

    /// <summary>Only the necessary characters are escaped, so that texts stay readable: this JSON is never put into a web page.</summary>
    static readonly JsonSerializerOptions s_Compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string WriteJson(JsonNode node) => node.ToJsonString(s_Compact);

    public static JsonObject ParseJson(string text) => Parse<JsonObject>(text);
    public static JsonArray ParseJsonArray(string text) => Parse<JsonArray>(text);

    /// <summary>
    /// False if a text contains half a character (an unpaired surrogate). The parser accepts it, but reading the text later would throw an exception.
    /// </summary>
    public static bool HasWholeTexts(ReadOnlySpan<byte> json)
    {
        if (!Utf8.IsValid(json)) return false;
        Utf8JsonReader reader = new(json);
        try
        {
            while (reader.Read())
                if (reader.ValueIsEscaped) reader.GetString();
            return true;
        }
        catch (InvalidOperationException) { return false; }
    }

    static T Parse<T>(string text) where T : JsonNode
    {
        try
        {
            T parsed = JsonNode.Parse(text, null, s_Strict) as T ?? throw new JsonReadException($"The text is no {typeof(T).Name}");
            if (text.Contains("\\u", StringComparison.Ordinal) && !HasWholeTexts(Encoding.UTF8.GetBytes(text)))
                throw new JsonReadException("The text has half characters");
            return parsed;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            throw new JsonReadException($"The text is no valid JSON: {exception.Message}", exception);
        }
    }

    /// <summary>
    /// Reads a declared member by its name, by several names with commas (their bits together) or by its number. Everything else gives the fallback.
    /// </summary>
    public static T ParseEnum<T>(string? text, T fallback, bool ignoreCase) where T : struct, Enum =>
        Enum.TryParse(text, ignoreCase, out T value) && Enum.IsDefined(value) ? value : fallback;
}
