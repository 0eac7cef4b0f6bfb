namespace Tyrmoria.Entities;

/// <summary>
/// A set of values that an entity can hold. A class without fields is a flag: being there is its value.
/// The typed layer (entities, matchers, lookups, listeners, event systems) is generated from these declarations.
/// </summary>
public interface IComponent;

/// <summary>
/// Puts a type into a context. Each context has an attribute of its own that is derived from this one:
/// <c>public sealed class UnitAttribute() : ContextAttribute("Unit");</c>
/// A type with such an attribute that is not an <see cref="IComponent"/> is held in a generated component with one field "value".
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface, AllowMultiple = false)]
public abstract class ContextAttribute(string contextName) : Attribute
{
    public string ContextName { get; } = contextName;
}

/// <summary>At most one entity of the context holds it; the context itself gets accessors for it.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface)]
public sealed class UniqueAttribute : Attribute;

/// <summary>Whose changes a listener is told of: those of the entity it is registered on, or those of any entity of the context.</summary>
public enum EventTarget { Self, Any }

/// <summary>Added covers replaced as well.</summary>
public enum EventType { Added, Removed }

/// <summary>Generates a listener interface, its component and the system that tells the listeners once a frame.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface, AllowMultiple = true)]
public sealed class EventAttribute(EventTarget target, EventType type = EventType.Added, int priority = 0) : Attribute
{
    public EventTarget Target { get; } = target;
    public EventType Type { get; } = type;
    public int Priority { get; } = priority;
}

/// <summary>On a field: the context finds its entity by this value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class PrimaryEntityIndexAttribute : Attribute;

/// <summary>The component's name where it is not the class name without "Component".</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface)]
public sealed class ComponentNameAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>The prefix of the flag's accessor, instead of "is".</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FlagPrefixAttribute(string prefix) : Attribute
{
    public string Prefix { get; } = prefix;
}
