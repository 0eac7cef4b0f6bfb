using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>Reads JSON values that may be missing or of the wrong type, and gives a default for these.</summary>
public static class JsonValues
{
    public static string? AsText(this JsonNode? node) => node is JsonValue value && value.TryGetValue(out string? text) ? text : null;

    public static int AsInt(this JsonNode? node, int missing) =>
        AsDouble(node) is double number and >= int.MinValue and <= int.MaxValue ? (int)number : missing;

    public static float AsFloat(this JsonNode? node, float missing) =>
        AsDouble(node) is double number && float.IsFinite((float)number) ? (float)number : missing;

    public static bool AsBool(this JsonNode? node, bool missing) => node is JsonValue value && value.TryGetValue(out bool flag) ? flag : missing;

    /// <summary>Null if the value is no finite number.</summary>
    public static double? AsDouble(this JsonNode? node)
    {
        if (node is not JsonValue value) return null;
        if (value.TryGetValue(out double number)) return double.IsFinite(number) ? number : null;
        if (value.TryGetValue(out float single)) return float.IsFinite(single) ? single : null;
        if (value.TryGetValue(out long whole)) return whole;
        return value.TryGetValue(out int small) ? small : null;
    }
}
