using System.Collections.Immutable;
using Microsoft.CodeAnalysis;

namespace Tyrmoria.Core.Generator;

/// <summary>One event that one method hears, as lines of code.</summary>
/// <param name="Listener">the class, as part of a file's name</param>
/// <param name="Declarations">the lines that open its other half, from the namespace inwards</param>
/// <param name="Bridge">takes what the event tells and drops it, where the method doesn't want it; else empty</param>
sealed record Heard(string Listener, string Declarations, string Start, string Stop, string Bridge)
{
    static readonly SymbolDisplayFormat s_Full = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    static readonly SymbolDisplayFormat s_Declared = SymbolDisplayFormat.MinimallyQualifiedFormat
        .WithGenericsOptions(SymbolDisplayGenericsOptions.IncludeTypeParameters);

    /// <summary>None while the mark itself is wrong: the compiler says why.</summary>
    public static Heard? Read(IMethodSymbol method, AttributeData attribute)
    {
        ImmutableArray<TypedConstant> told = attribute.ConstructorArguments;
        if (told.Length != 2 || told[0].Value is not ITypeSymbol source || told[1].Kind != TypedConstantKind.Array) return null;
        List<string> path = [.. told[1].Values.Select(static name => name.Value).OfType<string>()];
        if (path.Count == 0) return null;
        string place = $"{source.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)}.{string.Join(".", path)}";

        // What isn't found here the compiler doesn't find in the written lines either, and says so.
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

    /// <summary>What the event hands to whoever listens. One that isn't an event of the language has it as its own type's arguments.</summary>
    static IEnumerable<ITypeSymbol> Values(ISymbol? heard) => heard is null || TypeOf(heard) is not INamedTypeSymbol type ? []
        : heard is IEventSymbol ? type.DelegateInvokeMethod?.Parameters.Select(static parameter => parameter.Type) ?? []
        : type.TypeArguments;
}
