namespace Tyrmoria.Engine;

/// <summary>A class that lives on one kind of widget only. Whoever gives it another one in a layout file is told so.</summary>
public abstract class BehaviourOn<T> : Behaviour where T : Widget
{
    /// <summary>The widget that it lives on.</summary>
    protected T Home => (T)Object;
}

static class Homes
{
    /// <summary>The kind of widget that a class needs.</summary>
    public static Type Of(Type behaviour)
    {
        for (Type? type = behaviour; type is not null; type = type.BaseType)
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(BehaviourOn<>)) return type.GetGenericArguments()[0];
        return typeof(Widget);
    }
}
