using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>How sources are read: with the words of the game in place of numbers, and an error that names what is missing.</summary>
static class SourceWords
{
    public static bool Has(this JsonObject line, string key) => line.ContainsKey(key);

    public static JsonObject Part(this JsonObject line, string key) =>
        line[key] as JsonObject ?? throw new BalanceSourceException(line.GetPath(), $"'{key}' is missing");

    public static string Text(this JsonObject line, string key) =>
        line[key]?.GetValue<string>() ?? throw new BalanceSourceException(line.GetPath(), $"'{key}' is missing");

    public static double Number(this JsonObject line, string key) =>
        line[key]?.GetValue<double>() ?? throw new BalanceSourceException(line.GetPath(), $"'{key}' is missing");

    public static double Number(this JsonObject line, string key, double missing) => line.Has(key) ? line.Number(key) : missing;

    /// <summary>A member of one of the game's enumerations by its name.</summary>
    public static T Word<T>(this JsonObject line, string key) where T : struct, Enum =>
        Enum.TryParse(line.Text(key), ignoreCase: true, out T word) ? word
            : throw new BalanceSourceException(line.GetPath(), $"'{line.Text(key)}' is no {typeof(T).Name}");

    /// <summary>Takes over what another object says.</summary>
    public static void Take(this JsonObject line, JsonObject other)
    {
        foreach ((string key, JsonNode? value) in other) line[key] = value?.DeepClone();
    }
}
