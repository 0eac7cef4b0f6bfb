using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>
/// How records read their keys: a text that is missing is none; numbers, lists and objects must be there unless a default
/// is given. Every failure names the key.
/// </summary>
static class Reading
{
    public static string? Text(this JsonElement json, string key) => json.GetString(key, null);

    public static bool Has(this JsonElement json, string key) => json.TryGetProperty(key, out _);

    public static JsonElement Object(this JsonElement json, string key) => json.Member(key, JsonValueKind.Object);

    public static JsonElement.ArrayEnumerator Array(this JsonElement json, string key) =>
        json.Member(key, JsonValueKind.Array).EnumerateArray();

    /// <summary>One <typeparamref name="T"/> for each element of a list.</summary>
    public static T[] List<T>(this JsonElement json, string key, Func<JsonElement, T> read)
    {
        JsonElement list = json.Member(key, JsonValueKind.Array);
        T[] items = new T[list.GetArrayLength()];
        int i = 0;
        foreach (JsonElement element in list.EnumerateArray()) items[i++] = read(element);
        return items;
    }

    /// <summary>As <see cref="List{T}"/>, for elements that must be objects.</summary>
    public static T[] Objects<T>(this JsonElement json, string key, Func<JsonElement, T> read) => json.List(key, element =>
        element.ValueKind == JsonValueKind.Object ? read(element) : throw new FormatException($"'{key}' holds something that is no object"));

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
                if (element.ValueKind != JsonValueKind.Object) throw new FormatException("not an object");
                items[row] = read(element);
            }
            catch (Exception exception) when (exception is not BalanceException)
            {
                throw new BalanceException(name, $"row {row}", exception.Message, exception);
            }
            row++;
        }
        return items;
    }

    public static string[] Texts(this JsonElement json, string key) =>
        json.List(key, element => element.GetString() ?? throw new FormatException($"'{key}' holds an empty place"));

    /// <summary>The first text of a list, or none when the list is empty.</summary>
    public static string? FirstText(this JsonElement json, string key)
    {
        foreach (JsonElement element in json.Array(key)) return element.GetString();
        return null;
    }

    /// <summary>A table of prices or steps: one number from each object of the list.</summary>
    public static int[] Steps(this JsonElement json, string key, string inner) => json.Objects(key, element => element.GetInt(inner));

    /// <summary>An enumeration given by its number; a number without a name is kept as it is.</summary>
    public static T Number<T>(this JsonElement json, string key, int missing = 0) where T : struct, Enum
    {
        int value = json.GetInt(key, missing);
        return System.Runtime.CompilerServices.Unsafe.As<int, T>(ref value);
    }

    public static T RequiredNumber<T>(this JsonElement json, string key) where T : struct, Enum
    {
        int value = json.GetInt(key);
        return System.Runtime.CompilerServices.Unsafe.As<int, T>(ref value);
    }

    /// <summary>A race that rules can be kept by.</summary>
    public static int Race(this JsonElement json)
    {
        int race = json.GetInt("race");
        return race >= 0 && race < (int)UnitRace.Count ? race : throw new FormatException($"'race' names no race: {race}");
    }

    /// <summary>An enumeration given by the name of a member, in any letter case, or by its number.</summary>
    public static T Name<T>(this JsonElement json, string key, T unknown) where T : struct, Enum
    {
        if (!json.Has(key)) throw new FormatException($"'{key}' is missing");
        return Enum.TryParse(json.Text(key), ignoreCase: true, out T value) && Enum.IsDefined(value) ? value : unknown;
    }

    static JsonElement Member(this JsonElement json, string key, JsonValueKind kind)
    {
        if (!json.TryGetProperty(key, out JsonElement member)) throw new FormatException($"'{key}' is missing");
        return member.ValueKind == kind ? member : throw new FormatException($"'{key}' is no {kind.ToString().ToLowerInvariant()}");
    }
}
