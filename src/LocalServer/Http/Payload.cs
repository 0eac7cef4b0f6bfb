using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What a request brings. Every value is checked where it is read: one that is missing, of the wrong kind or out of
/// range refuses the whole request.
/// </summary>
public readonly struct Payload(JsonElement json)
{
    const int LongestText = 4096;
    const int LongestList = 1000;

    readonly JsonElement m_Json = json;

    public bool Has(string key) => Find(key) is not null;

    public string Text(string key) => TextOrNone(key) ?? throw Wrong(key, "a text");

    /// <summary>Null when the value is missing or null. A value that isn't a text is refused.</summary>
    public string? TextOrNone(string key) => Find(key) is { } value ? ReadText(value, key) : null;

    public int Int(string key, int least = 0, int most = int.MaxValue) =>
        Find(key) is { ValueKind: JsonValueKind.Number } value && value.TryGetInt32(out int number) && number >= least && number <= most
            ? number : throw Wrong(key, $"a whole number from {least} to {most}");

    public double Number(string key) =>
        Find(key) is { ValueKind: JsonValueKind.Number } value && value.TryGetDouble(out double number) && double.IsFinite(number)
            ? number : throw Wrong(key, "a number");

    public bool Bool(string key) =>
        Find(key) is { ValueKind: JsonValueKind.True or JsonValueKind.False } value ? value.GetBoolean() : throw Wrong(key, "true or false");

    public Payload Object(string key) => Find(key) is { ValueKind: JsonValueKind.Object } value ? new Payload(value) : throw Wrong(key, "an object");

    public string[] Texts(string key) => [.. List(key).Select(item => ReadText(item, key))];

    public Payload[] Objects(string key) =>
        [.. List(key).Select(item => item.ValueKind == JsonValueKind.Object ? new Payload(item) : throw Wrong(key, "a list of objects"))];

    public JsonElement Json => m_Json;

    /// <summary>A copy that outlives the request.</summary>
    public JsonObject ToObject() => JsonObject.Create(m_Json.Clone())!;

    JsonElement.ArrayEnumerator List(string key) =>
        Find(key) is { ValueKind: JsonValueKind.Array } value && value.GetArrayLength() <= LongestList ? value.EnumerateArray() : throw Wrong(key, "a list");

    JsonElement? Find(string key) =>
        m_Json.ValueKind == JsonValueKind.Object && m_Json.TryGetProperty(key, out JsonElement value) && value.ValueKind != JsonValueKind.Null ? value : null;

    static string ReadText(JsonElement value, string key) =>
        value.ValueKind == JsonValueKind.String && value.GetString() is { Length: <= LongestText } text ? text : throw Wrong(key, "a text of usual length");

    static RefusedException Wrong(string key, string expected) => RefusedException.NotUnderstood($"'{key}' should be {expected}");
}
