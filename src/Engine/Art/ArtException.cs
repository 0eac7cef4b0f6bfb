namespace Tyrmoria.Engine;

/// <summary>A fault in one of the art's text files: where it is, and what was expected there.</summary>
public sealed class ArtException(string file, int line, string message) : Exception(line > 0 ? $"{file}:{line}: {message}" : $"{file}: {message}");
