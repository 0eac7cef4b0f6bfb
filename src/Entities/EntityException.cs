namespace Tyrmoria.Entities;

/// <summary>A component or an entity was used in a way that its state forbids.</summary>
public sealed class EntityException(string message, string hint) : Exception(message + "\n" + hint);
