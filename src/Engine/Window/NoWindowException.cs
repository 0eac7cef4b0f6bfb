namespace Tyrmoria.Engine;

/// <summary>This machine cannot show a window; the message says why, in words for the player.</summary>
public sealed class NoWindowException(string message) : Exception(message);
