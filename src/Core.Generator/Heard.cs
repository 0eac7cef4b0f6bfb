using System.Collections.Immutable;
using Microsoft.CodeAnalysis;

namespace Tyrmoria.Core.Generator;

/// <summary>The subscription of one method to one event, as lines of generated code.</summary>
/// <param name="Listener">the class, as part of a file's name</param>
/// <param name="Declarations">the lines that open the generated half of the partial class, from the namespace inwards</param>
/// <param name="Bridge">a method that takes the event's arguments and calls the listener without them; empty if the listener takes them itself</param>
sealed record Heard(string Listener, string Declarations, string Start, string Stop, string Bridge)
{
    static readonly SymbolDisplayFormat s_Full = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    static readonly SymbolDisplayFormat s_Declared = SymbolDisplayFormat.MinimallyQualifiedFormat
        .WithGenericsOptions(SymbolDisplayGenericsOptions.IncludeTypeParameters);

    /// <summary>null while the attribute itself is wrong: the compiler reports why.</summary>
    public static Heard? Read(IMethodSymbol method, AttributeData attribute)
    {
        ImmutableArray<TypedConstant> told = attribute.ConstructorArguments;
        if (told.Length != 2 || told[0].Value is not ITypeSymbol source || told[1].Kind != TypedConstantKind.Array) return null;
        List<string> path = [.. told[1].Values.Select(static name => name.Value).OfType<string>()];
        if (path.Count == 0) return null;
        string place = $"{source.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)}.{string.Join(".", path)}";

        // A name that isn't found here isn't found in the generated lines either: the compiler reports it there.
        ISymbol? heard = Find(source, path[0]);
        foreach (string name in path.Skip(1)) heard = heard is null ? null : Find(TypeOf(heard), name);

        (string called, string bridge) = (method.Name, "");
        List<ITypeSymbol> values = [.. Values(heard)];
        if (method.Parameters.Length == 0 && values.Count > 0)
        {
            called = $"{method.Name}_{source.Name}_{string.Join("_", path)}";
            string parameters = string.Join(", ", values.Select((type, at) => $"{type.ToDisplayString(s_Full)} value{at}"));
            bridge = $"void {called}({parameters}) => {method.Name}();";
        }

        INamedTypeSymbol listener = method.ContainingType;
        bool isEvent = heard is null or IEventSymbol;
        return new Heard(
            listener.ToDisplayString().Replace('<', '(').Replace('>', ')'),
            Open(listener),
            isEvent ? $"{place} += {called};" : $"{place}.Listen(this, {called});",
            isEvent ? $"{place} -= {called};" : $"{place}.Leave(this);",
            bridge);
    }

    static string Open(INamedTypeSymbol type)
    {
        string outer = type.ContainingType is { } around ? Open(around) : $"namespace {type.ContainingNamespace.ToDisplayString()}";
        return $"{outer}\npartial class {type.ToDisplayString(s_Declared)}";
    }

    static ISymbol? Find(ITypeSymbol? type, string name)
    {
        for (; type is not null; type = type.BaseType)
            if (type.GetMembers(name).FirstOrDefault() is { } member) return member;
        return null;
    }

    static ITypeSymbol? TypeOf(ISymbol member) => (member as IPropertySymbol)?.Type ?? (member as IFieldSymbol)?.Type ?? (member as IEventSymbol)?.Type;

    /// <summary>Types of the arguments that the event passes to its listeners. If it isn't a C# event, they are the type arguments of its own type.</summary>
    static IEnumerable<ITypeSymbol> Values(ISymbol? heard) => heard is null || TypeOf(heard) is not INamedTypeSymbol type ? []
        : heard is IEventSymbol ? type.DelegateInvokeMethod?.Parameters.Select(static parameter => parameter.Type) ?? []
        : type.TypeArguments;
}
