using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>
/// Typed getters over the JSON that travels between client and servers. Without a default, a missing key throws an exception. So does a null value, except
/// for texts and fractions.
/// </summary>
public static class ServerJsonExtensions
{
    public static int GetInt(this JsonObject obj, string key) => ToInt(Required(obj, key), key);
    public static int GetInt(this JsonObject obj, string key, int fallback) =>
        Try(obj, key, out JsonNode? value) ? ToInt(value, key) : fallback;

    public static long GetLong(this JsonObject obj, string key) => ToLong(Required(obj, key), key);

    public static bool GetBool(this JsonObject obj, string key) => ToBool(Required(obj, key), key);
    public static bool GetBool(this JsonObject obj, string key, bool fallback) =>
        Try(obj, key, out JsonNode? value) ? ToBool(value, key) : fallback;

    public static double GetDouble(this JsonObject obj, string key) => ToDouble(Required(obj, key), key);
    public static double GetDouble(this JsonObject obj, string key, double fallback) =>
        Try(obj, key, out JsonNode? value) ? ToDouble(value, key) : fallback;

    public static float GetFloat(this JsonObject obj, string key) => (float)obj.GetDouble(key);
    public static float GetFloat(this JsonObject obj, string key, float fallback) => (float)obj.GetDouble(key, fallback);

    /// <summary>The default is only used if the key is missing: a null in the reply stays null.</summary>
    public static string? GetString(this JsonObject obj, string key, string? fallback) =>
        Try(obj, key, out JsonNode? value) ? As<string>(value, key) : fallback;

    /// <summary>An object, array or text; null when it is missing or null.</summary>
    public static T? Get<T>(this JsonObject obj, string key) where T : class =>
        Try(obj, key, out JsonNode? value) ? As<T>(value, key) : null;

    public static T? GetAt<T>(this JsonArray array, int index) where T : class => As<T>(array[index], Name(index));

    public static T GetEnum<T>(this JsonObject obj, string key, T fallback, bool ignoreCase) where T : struct, Enum =>
        Helper.ParseEnum((Required(obj, key) ?? throw JsonReadException.Wrong(key, "a name", null)).ToString(), fallback, ignoreCase);

    static bool Try(JsonObject obj, string key, out JsonNode? value) => obj.TryGetPropertyValue(key, out value);

    static JsonNode? Required(JsonObject obj, string key) =>
        Try(obj, key, out JsonNode? value) ? value : throw JsonReadException.Missing(key);

    static string Name(int index) => string.Create(CultureInfo.InvariantCulture, $"[{index}]");

    static T? As<T>(JsonNode? value, string key) where T : class => value switch
    {
        null => null,
        T node => node,
        JsonValue text when typeof(T) == typeof(string) && text.TryGetValue(out string? found) => (T)(object)found,
        _ => throw JsonReadException.Wrong(key, typeof(T).Name, value.GetValueKind()),
    };

    static bool ToBool(JsonNode? value, string key) => value?.GetValueKind() switch
    {
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        var kind => throw JsonReadException.Wrong(key, "true or false", kind),
    };

    static double ToDouble(JsonNode? value, string key) => value is null ? 0 : BalanceTokenExtensions.ToDouble(Element(value), key);

    static long ToLong(JsonNode? value, string key) =>
        value is JsonValue && Element(value) is { ValueKind: JsonValueKind.Number } number && number.TryGetInt64(out long whole)
            ? whole
            : throw JsonReadException.Wrong(key, "a whole number", value?.ToJsonString());

    /// <summary>Clamps an amount that is too large for an int: after an overflow a rich player would look poor.</summary>
    static int ToInt(JsonNode? value, string key)
    {
        long whole = ToLong(value, key);
        int held = (int)Math.Clamp(whole, int.MinValue, int.MaxValue);
        if (held != whole) Log.Warning($"'{key}' is beyond the range of amounts and was held at {held.ToString(CultureInfo.InvariantCulture)}");
        return held;
    }

    /// <summary>Makes values that code has put into an object readable like those of a parsed text.</summary>
    static JsonElement Element(JsonNode value) =>
        value is JsonValue parsed && parsed.TryGetValue(out JsonElement element) ? element : JsonSerializer.SerializeToElement(value);
}
