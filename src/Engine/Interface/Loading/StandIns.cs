using Tyrmoria.Core;

namespace Tyrmoria.Engine;

/// <summary>Invisible things in place of what a faulty layout lacks, so that its class doesn't have to ask for each of them.</summary>
static class StandIns
{
    public static object? Create(Type type)
    {
        if (type == typeof(LayoutTemplate)) return LayoutTemplate.Empty;
        if (typeof(SceneObject).IsAssignableFrom(type)) return Hide(type == typeof(SceneObject) || type == typeof(Node) ? new Widget("missing") : (SceneObject?)New(type));
        if (New(type) is not Behaviour behaviour) return null;
        Widget home = new("missing");
        home.SetActive(false);
        home.Add(behaviour);
        new ClassScope(behaviour, new LayoutElement("", 0, type.Name), null).Complete(static _ => { });
        return behaviour;
    }

    static SceneObject? Hide(SceneObject? item)
    {
        item?.SetActive(false);
        return item;
    }

    /// <summary>Widgets have constructors with defaults only, which the runtime doesn't count as one without parameters.</summary>
    internal static object? New(Type type)
    {
        if (type.IsAbstract) return null;
        foreach (var constructor in type.GetConstructors())
        {
            var parameters = constructor.GetParameters();
            if (parameters.All(static parameter => parameter.HasDefaultValue)) return constructor.Invoke([.. parameters.Select(static parameter => parameter.DefaultValue)]);
        }
        return null;
    }
}
