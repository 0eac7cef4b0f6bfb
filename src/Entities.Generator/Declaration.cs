using Microsoft.CodeAnalysis;

namespace Tyrmoria.Entities.Generator;

sealed record Field(string Name, string Type);

sealed record Event(bool IsAny, bool IsRemoved, int Priority);

/// <summary>A component as it was declared, for all its contexts.</summary>
sealed record Declaration(
    string Name, string Type, string ShownType, string Namespace, string FlagName, bool IsUnique, string? KeyField,
    Sequence<string> Contexts, Sequence<Field> Fields, Sequence<Event> Events)
{
    const string Room = "Tyrmoria.Entities.";

    static readonly SymbolDisplayFormat s_Full = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    public bool IsFlag => Fields.Count == 0;

    /// <summary>Reads a declared type; null if it has no attribute of a context.</summary>
    public static Declaration? Read(INamedTypeSymbol type)
    {
        List<AttributeData> attributes = [.. type.GetAttributes()];
        List<INamedTypeSymbol> marks = [.. attributes.Select(a => a.AttributeClass!).Where(IsContextMark)];
        if (marks.Count == 0) return null;

        string full = type.ToDisplayString(s_Full);
        string name = Argument(attributes, "ComponentNameAttribute") ?? Without(type.Name, "Component");
        bool isComponent = type.AllInterfaces.Any(i => i.ToDisplayString() == Room + "IComponent");
        List<IFieldSymbol> fields = isComponent
            ? [.. type.GetMembers().OfType<IFieldSymbol>().Where(f => !f.IsStatic && f.DeclaredAccessibility == Accessibility.Public)]
            : [];

        return new Declaration(
            name,
            isComponent ? full : $"global::{Room}Held<{full}>",
            isComponent ? type.ToDisplayString() : name + "Component",
            marks[0].ContainingNamespace.ToDisplayString(),
            (Argument(attributes, "FlagPrefixAttribute") ?? "is") + name,
            attributes.Any(a => Is(a, "UniqueAttribute")),
            fields.FirstOrDefault(f => f.GetAttributes().Any(a => Is(a, "PrimaryEntityIndexAttribute")))?.Name,
            new(marks.Select(m => Without(m.Name, "Attribute")).OrderBy(c => c, StringComparer.Ordinal)),
            new(isComponent ? fields.Select(f => new Field(f.Name, f.Type.ToDisplayString(s_Full))) : [new Field("value", full)]),
            new(attributes.Where(a => Is(a, "EventAttribute")).Select(ReadEvent).OrderBy(e => e.IsRemoved)));
    }

    static Event ReadEvent(AttributeData attribute)
    {
        int Value(int index) => (int)attribute.ConstructorArguments[index].Value!;
        return new Event(Value(0) == 1, Value(1) == 1, Value(2));
    }

    static bool IsContextMark(INamedTypeSymbol attribute) => attribute.BaseType?.ToDisplayString() == Room + "ContextAttribute";
    static bool Is(AttributeData attribute, string name) => attribute.AttributeClass?.ToDisplayString() == Room + name;

    static string? Argument(List<AttributeData> attributes, string name) =>
        attributes.FirstOrDefault(a => Is(a, name))?.ConstructorArguments[0].Value as string;

    static string Without(string name, string ending) =>
        name.EndsWith(ending, StringComparison.Ordinal) && name.Length > ending.Length ? name.Substring(0, name.Length - ending.Length) : name;
}
