using Microsoft.CodeAnalysis.CSharp;

namespace Tyrmoria.Entities.Generator;

/// <summary>A component in one context, with its slot there.</summary>
sealed record Component(Declaration Declared, string Context, int Index, string? ListenerType)
{
    public string Name => Declared.Name;
    public string Type => Declared.Type;

    /// <summary>The accessor's name.</summary>
    public string Property => Names.Lower(Name);
    public string Flag => Declared.FlagName;

    /// <summary>The expression that tells whether an entity holds it.</summary>
    public string Has => Declared.IsFlag ? Flag : "has" + Name;
}

/// <summary>A change that listeners are told of.</summary>
sealed record ListenedEvent(string Name, string Operation, Component Component, Event Event)
{
    public string Interface => $"I{Name}Listener";
    public string Listener => Name + "Listener";
}

/// <summary>One context with everything that is generated for it.</summary>
sealed class ContextModel
{
    public string Name { get; }
    public List<Component> Components { get; } = [];
    public List<ListenedEvent> Events { get; } = [];

    public string Entity => Name + "Entity";
    public string Matcher => Name + "Matcher";
    public string Lookup => Name + "ComponentsLookup";
    public string Property => Names.Lower(Name);

    public ContextModel(string name, IEnumerable<Declaration> declarations)
    {
        Name = name;
        foreach (Declaration declared in declarations.Where(d => d.Contexts.Contains(name)).OrderBy(d => d.Name, StringComparer.OrdinalIgnoreCase))
            Components.Add(new Component(declared, name, Components.Count, null));

        Events.AddRange(
            from component in Components
            from e in component.Declared.Events
            let prefix = component.Declared.Contexts.Count > 1 ? name : ""
            let operation = (e.IsAny ? "Any" : "") + component.Name + (e.IsRemoved ? "Removed" : "")
            orderby e.Priority
            select new ListenedEvent(prefix + operation, "On" + operation, component, e));

        foreach (ListenedEvent listened in Events.OrderBy(e => e.Name, StringComparer.OrdinalIgnoreCase))
        {
            string list = $"global::System.Collections.Generic.List<{listened.Interface}>";
            Declaration holder = new(listened.Listener, $"global::Tyrmoria.Entities.Held<{list}>", listened.Listener + "Component", "", "", false, null,
                new([name]), new([new Field("value", list)]), new([]));
            Components.Add(new Component(holder, name, Components.Count, listened.Interface));
        }
    }
}

static class Names
{
    /// <summary>The name with a small first letter, and with an @ if that is a C# keyword.</summary>
    public static string Lower(string name)
    {
        string lower = char.ToLowerInvariant(name[0]) + name.Substring(1);
        return SyntaxFacts.GetKeywordKind(lower) == SyntaxKind.None ? lower : "@" + lower;
    }

    public static string Parameter(Field field) => "new" + char.ToUpperInvariant(field.Name[0]) + field.Name.Substring(1);
    public static string Parameters(IEnumerable<Field> fields) => string.Join(", ", fields.Select(f => $"{f.Type} {Parameter(f)}"));
    public static string Arguments(IEnumerable<Field> fields) => string.Join(", ", fields.Select(Parameter));
}
