using System.Collections.Concurrent;
using System.Reflection;

namespace Tyrmoria.Engine;

/// <summary>The fields of a class that its layout fills, those of its base classes included.</summary>
sealed class ClassFields
{
    /// <param name="Type">of one entry, for an array</param>
    public sealed record Entry(FieldInfo Field, Type Type, bool IsArray, bool MayBeMissing)
    {
        /// <summary>A plain value comes from an attribute, anything else from an element.</summary>
        public bool IsValue => !typeof(SceneObject).IsAssignableFrom(Type) && !typeof(Behaviour).IsAssignableFrom(Type) && Type != typeof(LayoutTemplate);
    }

    static readonly ConcurrentDictionary<Type, ClassFields> s_Known = new();

    readonly Dictionary<string, Entry> m_ById = [];
    readonly Dictionary<string, Entry> m_ByAttribute = [];

    ClassFields(Type behaviour)
    {
        NullabilityInfoContext nullability = new();
        for (Type? type = behaviour; type is not null && type != typeof(Behaviour); type = type.BaseType)
        {
            foreach (FieldInfo field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (!field.IsDefined(typeof(FromLayoutAttribute))) continue;
                Type of = field.FieldType.IsArray ? field.FieldType.GetElementType()! : field.FieldType;
                Entry entry = new(field, of, field.FieldType.IsArray, nullability.Create(field).WriteState == NullabilityState.Nullable);
                if (entry.IsValue) m_ByAttribute.TryAdd(Attributes.Hyphenated(field.Name), entry);
                else m_ById.TryAdd(FieldNames.Plain(field.Name), entry);
            }
        }
    }

    public static ClassFields Of(Type behaviour) => s_Known.GetOrAdd(behaviour, static type => new ClassFields(type));

    public Entry? ById(string id) => m_ById.GetValueOrDefault(id);
    public Entry? ByAttribute(string name) => m_ByAttribute.GetValueOrDefault(name);
    public IEnumerable<KeyValuePair<string, Entry>> All => m_ById;
}
