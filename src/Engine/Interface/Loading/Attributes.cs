using System.Collections.Concurrent;
using System.Reflection;
using System.Text;

namespace Tyrmoria.Engine;

/// <summary>Which attributes a kind of widget has: its public properties, written small and with hyphens.</summary>
sealed class Attributes
{
    static readonly ConcurrentDictionary<Type, Attributes> s_Known = new();

    readonly SortedDictionary<string, PropertyInfo> m_Properties = new(StringComparer.Ordinal);

    Attributes(Type widget)
    {
        foreach (PropertyInfo property in widget.GetProperties(BindingFlags.Instance | BindingFlags.Public))
        {
            if (property.DeclaringType is not { } owner || !typeof(Widget).IsAssignableFrom(owner)) continue;
            if (property.SetMethod is not { IsPublic: true } && property.PropertyType != typeof(Signal)) continue;
            if (property.IsDefined(typeof(NoAttributeAttribute))) continue;
            string name = property.GetCustomAttribute<AttributeNameAttribute>()?.Name ?? Hyphenated(property.Name);
            // Two properties may have the same name: "size" is the height of a text's
            // letters, but the side length of other widgets. The more derived class wins.
            if (!m_Properties.TryGetValue(name, out PropertyInfo? other) || other.DeclaringType!.IsAssignableFrom(owner)) m_Properties[name] = property;
        }
    }

    public static Attributes Of(Type widget) => s_Known.GetOrAdd(widget, static type => new Attributes(type));

    public PropertyInfo? this[string name] => m_Properties.GetValueOrDefault(name);

    public IEnumerable<string> Names => m_Properties.Keys;

    /// <summary>"TextAlign" and "m_TextAlign" are "text-align".</summary>
    public static string Hyphenated(string name)
    {
        StringBuilder text = new();
        foreach (char letter in FieldNames.Plain(name))
        {
            if (char.IsUpper(letter) && text.Length > 0) text.Append('-');
            text.Append(char.ToLowerInvariant(letter));
        }
        return text.ToString();
    }
}

static class FieldNames
{
    /// <summary>"m_ButtonClose", "_buttonClose" and "ButtonClose" are all "ButtonClose".</summary>
    public static string Plain(string field)
    {
        string name = field.StartsWith("m_", StringComparison.Ordinal) ? field[2..] : field.TrimStart('_');
        return char.ToUpperInvariant(name[0]) + name[1..];
    }
}
