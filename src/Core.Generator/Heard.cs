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

    public static Heard Read(IMethodSymbol method, AttributeData attribute)
    {
        ITypeSymbol source = (ITypeSymbol)attribute.ConstructorArguments[0].Value!;
        List<string> path = [.. attribute.ConstructorArguments[1].Values.Select(name => (string)name.Value!)];
        string place = $"{source.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat)}.{string.Join(".", path)}";

        ISymbol? told = null;
        foreach (string name in path)
        {
            told = Find(told is null ? source : TypeOf(told), name);
            // The compiler finds no such member in the written lines either, and says so.
            if (told is null) break;
        }

        (string called, string bridge) = (method.Name, "");
        List<ITypeSymbol> values = [.. Values(told)];
        if (method.Parameters.Length == 0 && values.Count > 0)
        {
            called = $"{method.Name}_{source.Name}_{string.Join("_", path)}";
            string parameters = string.Join(", ", values.Select((type, at) => $"{type.ToDisplayString(s_Full)} value{at}"));
            bridge = $"void {called}({parameters}) => {method.Name}();";
        }

        INamedTypeSymbol listener = method.ContainingType;
        bool isEvent = told is null or IEventSymbol;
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
    static IEnumerable<ITypeSymbol> Values(ISymbol? told) => told is IEventSymbol
        ? ((INamedTypeSymbol)TypeOf(told)!).DelegateInvokeMethod!.Parameters.Select(parameter => parameter.Type)
        : (told is null ? null : TypeOf(told) as INamedTypeSymbol)?.TypeArguments ?? [];
}
