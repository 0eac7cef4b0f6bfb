/*
 * Reads single values of a JSON record and converts them to the type asked for. The getters find
 * the property by its key, and AsInt, AsDouble and AsBool convert it according to the kind of JSON
 * value. A value that does not fit raises a FormatException naming the key; BaseDataStorage.Init
 * catches it and adds the table and the record.
 */
using System.Globalization;
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Typed values of the balance document. Numbers may stand there as text, and a switch as a number.</summary>
static class JsonGetters
{
    public static int GetInt(this JsonElement json, string key) => AsInt(Required(json, key), key);
    /// <summary>
    /// The fallback applies only if the key is absent. A key that is present with null or an
    /// unreadable text still throws.
    /// </summary>
    public static int GetInt(this JsonElement json, string key, int missing) => json.TryGetProperty(key, out JsonElement value) ? AsInt(value, key) : missing;
    public static float GetFloat(this JsonElement json, string key) => (float)AsDouble(Required(json, key), key);
    public static float GetFloat(this JsonElement json, string key, float missing) => json.TryGetProperty(key, out JsonElement value) ? (float)AsDouble(value, key) : missing;
    public static double GetDouble(this JsonElement json, string key) => AsDouble(Required(json, key), key);
    public static bool GetBool(this JsonElement json, string key) => AsBool(Required(json, key), key);
    public static bool GetBool(this JsonElement json, string key, bool missing) => json.TryGetProperty(key, out JsonElement value) ? AsBool(value, key) : missing;

    /// <summary>
    /// An explicit null returns null, not the fallback. Numbers keep their spelling in the
    /// document, so 1.50 stays "1.50"; objects and arrays are refused.
    /// </summary>
    public static string? GetString(this JsonElement json, string key, string? missing)
    {
        if (!json.TryGetProperty(key, out JsonElement value)) return missing;
        return value.ValueKind switch
        {
            JsonValueKind.String => value.GetString(),
            JsonValueKind.Null => null,
            JsonValueKind.Number => value.GetRawText(),
            JsonValueKind.True => "True",
            JsonValueKind.False => "False",
            _ => throw Wrong(key, "a text")
        };
    }

    /// <summary>
    /// Whole numbers in range are returned directly; the rest goes through double and is rounded,
    /// halves to the even neighbour: 2.5 gives 2 and 3.5 gives 4. The key serves only the error
    /// message.
    /// </summary>
    public static int AsInt(this JsonElement value, string key = "")
    {
        if (value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int whole)) return whole;
        double rounded = Math.Round(AsDouble(value, key), MidpointRounding.ToEven);
        // The range is checked before the cast, so 3000000000 throws instead of turning into a
        // wrong number. NaN fails both comparisons and throws too.
        return rounded is >= int.MinValue and <= int.MaxValue ? (int)rounded : throw Wrong(key, "a whole number of this size");
    }

    public static float AsFloat(this JsonElement value, string key = "") => (float)AsDouble(value, key);

    /// <summary>
    /// Text is parsed independently of the computer's language: "1.5" is always one and a half, and
    /// "1,000" is refused because group separators are not allowed.
    /// </summary>
    static double AsDouble(JsonElement value, string key) => value.ValueKind switch
    {
        JsonValueKind.Number => value.GetDouble(),
        JsonValueKind.True => 1,
        JsonValueKind.False => 0,
        JsonValueKind.String when double.TryParse(value.GetString(), NumberStyles.Float, CultureInfo.InvariantCulture, out double number) => number,
        _ => throw Wrong(key, "a number")
    };

    /// <summary>
    /// Any number but 0 is true. Text must be "true" or "false" in any casing; "1" as text throws,
    /// although the number 1 is accepted.
    /// </summary>
    static bool AsBool(JsonElement value, string key) => value.ValueKind switch
    {
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.Number => value.GetDouble() != 0,
        JsonValueKind.String when bool.TryParse(value.GetString(), out bool flag) => flag,
        _ => throw Wrong(key, "a switch")
    };

    /// <summary>
    /// Checks only that the key exists. A null value passes here and is refused by the conversion
    /// that follows.
    /// </summary>
    static JsonElement Required(JsonElement json, string key) =>
        json.TryGetProperty(key, out JsonElement value) ? value : throw new FormatException($"'{key}' is missing");

    static FormatException Wrong(string key, string kind) => new($"'{key}' is not {kind}");
}
