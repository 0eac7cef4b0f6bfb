using System.Text.Json;

namespace Tyrmoria.Core;

/// <summary>
/// Getters with a default over the balance document. The default is only used if the key is missing: a null value throws an exception, except for texts.
/// </summary>
public static class BalanceJsonExtensions
{
    public static int GetInt(this JsonElement obj, string key, int fallback) =>
        obj.TryGetProperty(key, out JsonElement value) ? BalanceTokenExtensions.ToInt(value, key) : fallback;

    public static float GetFloat(this JsonElement obj, string key, float fallback) =>
        obj.TryGetProperty(key, out JsonElement value) ? (float)BalanceTokenExtensions.ToDouble(value, key) : fallback;

    public static bool GetBool(this JsonElement obj, string key, bool fallback) =>
        obj.TryGetProperty(key, out JsonElement value) ? BalanceTokenExtensions.ToBool(value, key) : fallback;

    public static string? GetString(this JsonElement obj, string key, string? fallback) =>
        !obj.TryGetProperty(key, out JsonElement value) ? fallback
        : value.ValueKind switch
        {
            JsonValueKind.Null => null,
            JsonValueKind.Object or JsonValueKind.Array => throw JsonReadException.Wrong(key, "a text", value.ValueKind),
            _ => value.ToString(),
        };
}
