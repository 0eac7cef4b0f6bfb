namespace Tyrmoria.Core;

/// <summary>A JSON value that must be there is missing, or is of another kind than the reader needs.</summary>
public sealed class JsonReadException(string message, Exception? inner = null) : FormatException(message, inner)
{
    internal static JsonReadException Missing(string key) => new($"'{key}' is missing");
    internal static JsonReadException Wrong(string? key, string wanted, object? found) =>
        new($"{(key is null ? "" : $"'{key}' ")}should be {wanted}, not {found ?? "null"}");
}
