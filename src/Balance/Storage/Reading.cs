using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>
/// Reads the keys of records. A missing text is null; numbers, lists and objects must be there
/// unless a default is given. Every error message names the key, and inside lists the path to it.
/// </summary>
static class Reading
{
    public static bool Has(this JsonElement json, string key) => json.TryGetProperty(key, out _);

    public static string? TextOrNone(this JsonElement json, string key) => json.GetString(key, null);

    /// <summary>A text that is empty when it is missing.</summary>
    public static string TextOrEmpty(this JsonElement json, string key) => json.TextOrNone(key) ?? "";

    public static JsonElement Object(this JsonElement json, string key) => json.Member(key, JsonValueKind.Object);

    /// <summary>One <typeparamref name="T"/> for each element of a list.</summary>
    public static T[] List<T>(this JsonElement json, string key, Func<JsonElement, T> read)
    {
        JsonElement list = json.Member(key, JsonValueKind.Array);
        T[] items = new T[list.GetArrayLength()];
        int i = 0;
        foreach (JsonElement element in list.EnumerateArray())
        {
            try
            {
                items[i++] = read(element);
            }
            catch (FormatException exception)
            {
                throw new FormatException(string.Create(CultureInfo.InvariantCulture, $"'{key}'[{i - 1}]: {exception.Message}"), exception);
            }
        }
        return items;
    }

    /// <summary>As <see cref="List{T}"/>, for elements that must be objects.</summary>
    public static T[] Objects<T>(this JsonElement json, string key, Func<JsonElement, T> read) =>
        json.List(key, element => element.ValueKind == JsonValueKind.Object ? read(element) : throw new FormatException("not an object"));

    public static string[] Texts(this JsonElement json, string key) => json.List(key, AsText);
    public static float[] Numbers(this JsonElement json, string key) => json.List(key, AsFloat);

    /// <summary>The first text of a list; null if the list is empty.</summary>
    public static string? FirstText(this JsonElement json, string key) => json.Texts(key) is [var first, ..] ? first : null;

    /// <summary>A table of steps: one number from each object of the list.</summary>
    public static int[] Steps(this JsonElement json, string key, string inner) => json.Objects(key, element => element.GetInt(inner));

    /// <summary>An enumeration given by its number; a number without a name is kept as it is.</summary>
    public static T Number<T>(this JsonElement json, string key, int missing = 0) where T : struct, Enum =>
        As<T>(json.GetInt(key, missing));

    public static T RequiredNumber<T>(this JsonElement json, string key) where T : struct, Enum => As<T>(json.GetInt(key));

    /// <summary>An enumeration given by the name of a member, in any letter case, or by its number.</summary>
    public static T Name<T>(this JsonElement json, string key, T unknown) where T : struct, Enum =>
        json.Has(key) ? Helper.ParseEnum(json.TextOrNone(key), unknown, ignoreCase: true) : throw new FormatException($"'{key}' is missing");

    /// <summary>The race under "race", checked so that it can be used as an array index.</summary>
    public static int Race(this JsonElement json)
    {
        int race = json.GetInt("race");
        return race >= 0 && race < (int)UnitRace.Count ? race : throw new FormatException($"'race' names no race: {race}");
    }

    /// <summary>The entries of one of the rule arrays, which stand beside the tables and have no ids.</summary>
    public static T[] Rules<T>(this JsonElement rules, string name, Func<JsonElement, T> read)
    {
        if (rules.ValueKind != JsonValueKind.Array) throw new BalanceException(name, null, "the rules are missing or no array");
        T[] items = new T[rules.GetArrayLength()];
        int row = 0;
        foreach (JsonElement element in rules.EnumerateArray())
        {
            try
            {
                items[row] = element.ValueKind == JsonValueKind.Object ? read(element) : throw new FormatException("not an object");
            }
            catch (FormatException exception)
            {
                throw new BalanceException(name, $"row {row}", exception.Message, exception);
            }
            row++;
        }
        return items;
    }

    /// <summary>Converts an element of a list in the same way as the value of a key.</summary>
    public static int AsInt(this JsonElement element) => BalanceTokenExtensions.ToInt(element);

    public static float AsFloat(this JsonElement element) => (float)BalanceTokenExtensions.ToDouble(element);

    static string AsText(JsonElement element) =>
        element.ValueKind == JsonValueKind.String ? element.GetString()! : throw new FormatException($"not a text: {element}");

    static T As<T>(int value) where T : struct, Enum => Unsafe.As<int, T>(ref value);

    static JsonElement Member(this JsonElement json, string key, JsonValueKind kind)
    {
        if (!json.TryGetProperty(key, out JsonElement member)) throw new FormatException($"'{key}' is missing");
        return member.ValueKind == kind ? member : throw new FormatException($"'{key}' is no {kind.ToString().ToLowerInvariant()}");
    }
}
