using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>Small things that every room needs, one file a topic. Rooms above add their own with extension blocks.</summary>
public static partial class Helper
{
    static readonly JsonDocumentOptions s_Strict = new() { AllowDuplicateProperties = false };

    /// <summary>Texts stay readable: nothing here is ever put into a web page.</summary>
    static readonly JsonSerializerOptions s_Compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string WriteJson(JsonNode node) => node.ToJsonString(s_Compact);

    public static JsonObject ParseJson(string text) => Parse<JsonObject>(text);
    public static JsonArray ParseJsonArray(string text) => Parse<JsonArray>(text);

    static T Parse<T>(string text) where T : JsonNode
    {
        try
        {
            return JsonNode.Parse(text, null, s_Strict) as T ?? throw new JsonReadException($"The text is no {typeof(T).Name}");
        }
        catch (JsonException exception)
        {
            throw new JsonReadException($"The text is no valid JSON: {exception.Message}", exception);
        }
    }

    /// <summary>
    /// A declared member by its name, by several names with commas (their bits together) or by its number; everything
    /// else gives the default.
    /// </summary>
    public static T ParseEnum<T>(string? text, T fallback, bool ignoreCase) where T : struct, Enum =>
        Enum.TryParse(text, ignoreCase, out T value) && Enum.IsDefined(value) ? value : fallback;
}
