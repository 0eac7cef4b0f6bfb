using System.Text;

namespace Tyrmoria.Entities.Generator;

/// <summary>Writes the contexts with their unique components and indices, the matchers, the slots, and the root.</summary>
static class ContextCode
{
    public static string Write(ContextModel context)
    {
        StringBuilder code = new();
        List<Component> unique = [.. context.Components.Where(c => c.Declared.IsUnique)];
        List<Component> keyed = [.. context.Components.Where(c => c.Declared.KeyField is not null)];

        code.AppendLine($"public sealed partial class {context.Name}Context : global::Tyrmoria.Entities.Context<{context.Entity}>\n{{");
        foreach (Component component in unique)
            code.AppendLine($"    readonly global::Tyrmoria.Entities.Group<{context.Entity}> m_{component.Name};");
        foreach (Component component in keyed)
            code.AppendLine($"    readonly global::Tyrmoria.Entities.PrimaryEntityIndex<{context.Entity}, {KeyType(component)}> m_By{component.Name};");

        code.AppendLine($"\n    public {context.Name}Context() : base(\"{context.Name}\", {context.Lookup}.componentNames)\n    {{");
        foreach (Component component in unique)
            code.AppendLine($"        m_{component.Name} = GetGroup({context.Matcher}.{component.Name});");
        foreach (Component component in keyed)
            code.AppendLine($"        m_By{component.Name} = new(GetGroup({context.Matcher}.{component.Name}), "
                + $"static entity => entity.m_{component.Name}.{component.Declared.KeyField});");
        code.AppendLine("    }\n");

        foreach (Component component in keyed)
            code.AppendLine($$"""
                    /// <summary>The entity with this {{component.Property}}, or none (also when it was destroyed).</summary>
                    public {{context.Entity}}? GetEntityWith{{component.Name}}({{KeyType(component)}} {{component.Property}}) =>
                        m_By{{component.Name}}.GetEntity({{component.Property}});

                """);
        foreach (Component component in unique)
        {
            if (component.Declared.IsFlag) WriteUniqueFlag(code, context, component);
            else WriteUnique(code, context, component);
        }
        code.AppendLine("}\n");

        WriteMatcher(code, context);
        WriteLookup(code, context);
        return code.ToString();
    }

    static string KeyType(Component component) => component.Declared.Fields.First(f => f.Name == component.Declared.KeyField).Type;

    static void WriteUniqueFlag(StringBuilder code, ContextModel context, Component component) => code.AppendLine($$"""
            public {{context.Entity}}? {{Names.Lower(component.Name)}}Entity => m_{{component.Name}}.GetSingleEntity();
            public bool {{component.Flag}}
            {
                get => m_{{component.Name}}.Count > 0;
                set
                {
                    if (value == {{component.Flag}}) return;
                    if (value) CreateEntity().{{component.Flag}} = true;
                    else {{Names.Lower(component.Name)}}Entity!.Destroy();
                }
            }

        """);

    static void WriteUnique(StringBuilder code, ContextModel context, Component component)
    {
        (string name, string holder) = (component.Name, Names.Lower(component.Name) + "Entity");
        string parameters = Names.Parameters(component.Declared.Fields), arguments = Names.Arguments(component.Declared.Fields);
        code.AppendLine($$"""
                public {{context.Entity}}? {{holder}} => m_{{name}}.GetSingleEntity();
                public bool has{{name}} => m_{{name}}.Count > 0;
                public {{component.Type}} {{component.Property}} => ({{holder}} ?? throw NotThere("{{name}}")).{{component.Property}};
                public {{context.Entity}} Set{{name}}({{parameters}})
                {
                    if (has{{name}}) throw AlreadyThere("{{name}}", "{{component.Declared.ShownType}}");
                    {{context.Entity}} entity = CreateEntity();
                    entity.Add{{name}}({{arguments}});
                    return entity;
                }
                public void Replace{{name}}({{parameters}})
                {
                    if ({{holder}} is { } entity) entity.Replace{{name}}({{arguments}});
                    else Set{{name}}({{arguments}});
                }
                public void Remove{{name}}() => ({{holder}} ?? throw NotThere("{{name}}")).Destroy();

            """);
    }

    static void WriteMatcher(StringBuilder code, ContextModel context)
    {
        string matcher = $"global::Tyrmoria.Entities.Matcher<{context.Entity}>";
        code.AppendLine($"public static class {context.Matcher}\n{{");
        foreach (Component component in context.Components)
            code.AppendLine($"    public static {matcher} {component.Name} {{ get; }} = new({component.Index});");
        code.AppendLine($$"""

                public static {{matcher}} AllOf(params global::System.ReadOnlySpan<{{matcher}}> matchers) => {{matcher}}.AllOf(matchers);
                public static {{matcher}} AnyOf(params global::System.ReadOnlySpan<{{matcher}}> matchers) => {{matcher}}.AnyOf(matchers);
            }

            """);
    }

    static void WriteLookup(StringBuilder code, ContextModel context)
    {
        code.AppendLine($"public static class {context.Lookup}\n{{");
        foreach (Component component in context.Components)
            code.AppendLine($"    public const int {component.Name} = {component.Index};");
        code.AppendLine($"    public const int TotalComponents = {context.Components.Count};");
        code.AppendLine($"    public static readonly string[] componentNames = [{string.Join(", ", context.Components.Select(c => $"\"{c.Name}\""))}];");
        code.AppendLine("}");
    }

    public static string WriteRoot(List<ContextModel> contexts) => $$"""
        /// <summary>All entities of one run, by kind.</summary>
        public sealed partial class Contexts
        {
        {{string.Join("\n", contexts.Select(c => $"    public {c.Name}Context {c.Property} {{ get; }} = new();"))}}

            /// <summary>A new array with each read, always in the same order.</summary>
            public global::Tyrmoria.Entities.Context[] allContexts => [{{string.Join(", ", contexts.Select(c => c.Property))}}];

            /// <summary>Makes destroyed entities ready for use again; called between frames.</summary>
            public void Recycle()
            {
        {{string.Join("\n", contexts.Select(c => $"        {c.Property}.Recycle();"))}}
            }

            public void Reset()
            {
                foreach (global::Tyrmoria.Entities.Context context in allContexts) context.Reset();
            }
        }
        """;
}
