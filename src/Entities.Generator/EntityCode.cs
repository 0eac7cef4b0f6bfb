using System.Text;

namespace Tyrmoria.Entities.Generator;

/// <summary>Writes the entity classes, and the interfaces of components that several contexts have.</summary>
static class EntityCode
{
    public static string Write(ContextModel context, List<Declaration> declarations)
    {
        IEnumerable<string> shared = context.Components.Where(c => IsShared(c.Declared)).Select(c => Interface(c.Declared));
        StringBuilder code = new();
        code.AppendLine($"public sealed partial class {context.Entity} : {string.Join(", ", ["global::Tyrmoria.Entities.Entity", .. shared])}");
        code.AppendLine("{");
        foreach (Component component in context.Components)
        {
            if (component.Declared.IsFlag) WriteFlag(code, component);
            else WriteData(code, component);
            if (component.ListenerType is not null) WriteListener(code, component);
        }
        code.AppendLine("}");
        return code.ToString();
    }

    public static string WriteShared(List<Declaration> declarations)
    {
        StringBuilder code = new();
        foreach (Declaration declared in declarations.Where(IsShared).OrderBy(d => d.Name, StringComparer.Ordinal))
        {
            string name = declared.Name;
            code.AppendLine(declared.IsFlag
                ? $$"""
                public interface {{Interface(declared)}}
                {
                    bool {{declared.FlagName}} { get; set; }
                }

                """
                : $$"""
                public interface {{Interface(declared)}}
                {
                    bool has{{name}} { get; }
                    {{declared.Type}} {{Names.Lower(name)}} { get; }
                    void Add{{name}}({{Names.Parameters(declared.Fields)}});
                    void Replace{{name}}({{Names.Parameters(declared.Fields)}});
                    void Remove{{name}}();
                }

                """);
        }
        return code.ToString();
    }

    static bool IsShared(Declaration declared) => declared.Contexts.Count > 1;
    static string Interface(Declaration declared) => $"I{declared.Name}Entity";

    static void WriteFlag(StringBuilder code, Component component) => code.AppendLine($$"""
            public bool {{component.Flag}}
            {
                get => Has({{component.Index}});
                set
                {
                    if (value == Has({{component.Index}})) return;
                    if (value) { MustLive({{component.Index}}); Add({{component.Index}}); }
                    else Remove({{component.Index}});
                }
            }

        """);

    static void WriteData(StringBuilder code, Component component)
    {
        (string name, int index, string field) = (component.Name, component.Index, "m_" + component.Name);
        IReadOnlyList<Field> fields = component.Declared.Fields;
        string write = string.Concat(fields.Select(f => $" {field}.{f.Name} = {Names.Parameter(f)};"));
        // A key must leave its index with the old value, so it is never written in place.
        string replace = component.Declared.KeyField is null
            ? $"MustLive({index}); Write{name}({Names.Arguments(fields)}); Replace({index});"
            : $"if (has{name}) Remove{name}(); Add{name}({Names.Arguments(fields)});";

        code.AppendLine($$"""
                internal readonly {{component.Type}} {{field}} = new();
                public bool has{{name}} => Has({{index}});
                public {{component.Type}} {{component.Property}} => Has({{index}}) ? {{field}} : throw Missing({{index}});
                public void Add{{name}}({{Names.Parameters(fields)}}) { MustLack({{index}}); Write{{name}}({{Names.Arguments(fields)}}); Add({{index}}); }
                public void Replace{{name}}({{Names.Parameters(fields)}}) { {{replace}} }
                public void Remove{{name}}() => Remove({{index}});
                void Write{{name}}({{Names.Parameters(fields)}}) {{{write}} }

            """);
    }

    static void WriteListener(StringBuilder code, Component component) => code.AppendLine($$"""
            public void Add{{component.Name}}({{component.ListenerType}} listener)
            {
                global::System.Collections.Generic.List<{{component.ListenerType}}> listeners = has{{component.Name}} ? {{component.Property}}.value : [];
                listeners.Add(listener);
                Replace{{component.Name}}(listeners);
            }

            public void Remove{{component.Name}}({{component.ListenerType}} listener, bool removeComponentWhenEmpty = true)
            {
                global::System.Collections.Generic.List<{{component.ListenerType}}> listeners = {{component.Property}}.value;
                listeners.Remove(listener);
                if (removeComponentWhenEmpty && listeners.Count == 0) Remove{{component.Name}}();
                else Replace{{component.Name}}(listeners);
            }

        """);
}
