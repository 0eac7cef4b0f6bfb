namespace Tyrmoria.Engine;

/// <summary>A behaviour that works on one kind of widget only. A layout file that puts it on another one gets an error.</summary>
public abstract class BehaviourOn<T> : Behaviour where T : Widget
{
    /// <summary>The widget that the behaviour belongs to.</summary>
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
