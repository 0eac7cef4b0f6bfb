namespace Tyrmoria.Engine;

/// <summary>A fault in a layout file: where it is, and what was expected there.</summary>
public sealed class LayoutException(string file, int line, string message) : Exception($"{file}:{line}: {message}");
