using System.Text;

namespace Tyrmoria.Entities.Generator;

/// <summary>Writes the listener interfaces, the systems that call them, and the list of a context's event systems.</summary>
static class EventCode
{
    const string Room = "global::Tyrmoria.Entities.", List = "global::System.Collections.Generic.List";

    public static string Write(ContextModel context)
    {
        StringBuilder code = new();
        foreach (ListenedEvent listened in context.Events)
        {
            WriteInterface(code, context, listened);
            WriteSystem(code, context, listened);
        }

        code.AppendLine($"/// <summary>Tells the listeners of {context.Name} entities what has changed.</summary>");
        code.AppendLine($"public sealed class {context.Name}EventSystems : {Room}Feature\n{{");
        code.AppendLine($"    public {context.Name}EventSystems(Contexts contexts) : base(\"{context.Name} events\")\n    {{");
        foreach (ListenedEvent listened in context.Events) code.AppendLine($"        Add(new {listened.Name}EventSystem(contexts));");
        code.AppendLine("    }\n}");
        return code.ToString();
    }

    /// <summary>The fields whose values are passed to the listeners; none after a removal.</summary>
    static IEnumerable<Field> Told(ListenedEvent listened) => listened.Component.Declared.Fields.Where(_ => !listened.Event.IsRemoved);

    static void WriteInterface(StringBuilder code, ContextModel context, ListenedEvent listened)
    {
        string values = string.Concat(Told(listened).Select(f => $", {f.Type} {Names.Lower(f.Name)}"));
        code.AppendLine($$"""
            public interface {{listened.Interface}}
            {
                void {{listened.Operation}}({{context.Entity}} entity{{values}});
            }

            """);
    }

    static void WriteSystem(StringBuilder code, ContextModel context, ListenedEvent listened)
    {
        (Component component, bool isAny) = (listened.Component, listened.Event.IsAny);
        string trigger =
            $"contexts.{context.Property}.CreateCollector({context.Matcher}.{component.Name}.{(listened.Event.IsRemoved ? "Removed" : "Added")}())";
        string filter = (listened.Event.IsRemoved ? "!" : "") + "entity." + component.Has;
        // If a unique component was removed and set again before the run, the listeners are only told that it was added.
        if (isAny && listened.Event.IsRemoved && component.Declared.IsUnique) filter += $" && !contexts.{context.Property}.{component.Has}";
        if (!isAny) filter += $" && entity.has{listened.Listener}";

        List<Field> told = [.. Told(listened)];
        string read = string.Concat(told.Select(f => $"            {f.Type} {Names.Parameter(f)} = entity.{component.Property}.{f.Name};\n"));
        string call = $"listener.{listened.Operation}({string.Join(", ", ["entity", .. told.Select(Names.Parameter)])})";
        string tell = $$"""
            m_Listeners.Clear();
                        m_Listeners.AddRange({{(isAny ? "holder" : "entity")}}.{{Names.Lower(listened.Listener)}}.value);
                        foreach ({{listened.Interface}} listener in m_Listeners)
                        {
                            try { {{call}}; }
                            catch (global::System.Exception exception) { {{Room}}ListenerFailure.Report(listener, exception); }
                        }
            """;
        string loop = isAny
            ? $$"""
            foreach ({{context.Entity}} holder in m_Holders.GetEntities(m_HolderBuffer))
                        {
                            if (!holder.has{{listened.Listener}}) continue;
                            {{tell.Replace("\n", "\n    ")}}
                        }
            """
            : tell;

        code.AppendLine($"public sealed class {listened.Name}EventSystem(Contexts contexts) : {Room}ReactiveSystem<{context.Entity}>({trigger})\n{{");
        code.AppendLine($"    readonly {List}<{listened.Interface}> m_Listeners = [];");
        if (isAny)
        {
            code.AppendLine(
                $"    readonly {Room}Group<{context.Entity}> m_Holders = contexts.{context.Property}.GetGroup({context.Matcher}.{listened.Listener});");
            code.AppendLine($"    readonly {List}<{context.Entity}> m_HolderBuffer = [];");
        }
        code.AppendLine($$"""

                protected override bool Filter({{context.Entity}} entity) => {{filter}};

                protected override void Execute({{List}}<{{context.Entity}}> entities)
                {
                    foreach ({{context.Entity}} entity in entities)
                    {
                        if (!Filter(entity)) continue; // a listener before may have changed it
            {{read}}            {{loop}}
                    }
                }
            }

            """);
    }
}
