/*
 * Reads required values by key and converts them between JSON kinds where that is possible. Each
 * getter goes through Required and then through a converter, and BalanceJsonExtensions uses the
 * same converters for optional keys. A null value passes Required but fails in the converter.
 */
using System.Globalization;
using System.Text.Json;

namespace Tyrmoria.Core;

/// <summary>Getters over the balance document that throw an exception if the key is missing. Numbers may also be written as texts.</summary>
public static class BalanceTokenExtensions
{
    public static int GetInt(this JsonElement token, string key) => ToInt(Required(token, key), key);
    public static float GetFloat(this JsonElement token, string key) => (float)ToDouble(Required(token, key), key);
    public static double GetDouble(this JsonElement token, string key) => ToDouble(Required(token, key), key);
    public static bool GetBool(this JsonElement token, string key) => ToBool(Required(token, key), key);

    static JsonElement Required(JsonElement token, string key) =>
        token.TryGetProperty(key, out JsonElement value) ? value : throw JsonReadException.Missing(key);

    /// <summary>Rounds fractions to the nearest whole number, and halves to the even one.</summary>
    /// <param name="key">null for an element of a list</param>
    public static int ToInt(JsonElement value, string? key = null)
    {
        if (value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int whole)) return whole;
        if (value.ValueKind == JsonValueKind.String
            && int.TryParse(value.GetString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out whole)) return whole;
        // The number 2.5 gives 2, 3.5 gives 4 and true gives 1. A text that is no whole number
        // becomes NaN, so "2.5" is refused.
        double rounded = value.ValueKind == JsonValueKind.String ? double.NaN : Math.Round(ToDouble(value, key), MidpointRounding.ToEven);
        // NaN fails both comparisons, and the check comes before the cast because an int cannot
        // hold larger values.
        return rounded is >= int.MinValue and <= int.MaxValue ? (int)rounded : throw JsonReadException.Wrong(key, "a whole number", value);
    }

    /// <summary>
    /// Commas in a text count as group separators, not decimal points: "1,234.5" gives 1234.5, but
    /// "1,5" gives 15.
    /// </summary>
    public static double ToDouble(JsonElement value, string? key = null) => value.ValueKind switch
    {
        JsonValueKind.Number => value.GetDouble(),
        JsonValueKind.True => 1,
        JsonValueKind.False => 0,
        JsonValueKind.String when double.TryParse(value.GetString(), NumberStyles.Float | NumberStyles.AllowThousands,
            CultureInfo.InvariantCulture, out double number) => number,
        _ => throw JsonReadException.Wrong(key, "a number", value),
    };

    /// <summary>
    /// The number 1 is true, but the text "1" throws, because bool.TryParse accepts only the two
    /// words, in any case.
    /// </summary>
    internal static bool ToBool(JsonElement value, string key) => value.ValueKind switch
    {
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.Number => value.GetDouble() != 0,
        JsonValueKind.String when bool.TryParse(value.GetString(), out bool truth) => truth,
        _ => throw JsonReadException.Wrong(key, "true or false", value),
    };
}
