namespace Tyrmoria.Entities;

/// <summary>Holds an object as a component: a service, a pool, a list of listeners.</summary>
public sealed class Held<T> : IComponent
{
    public T value = default!;
}
