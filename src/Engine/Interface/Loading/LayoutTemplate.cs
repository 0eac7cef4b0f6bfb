using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>A part of a layout file that is created when it is needed, as often as it is needed: a row, a dot, an effect.</summary>
public sealed class LayoutTemplate
{
    readonly LayoutElement? m_Element;
    readonly ClassScope? m_Scope;

    readonly Func<Widget>? m_Make;

    /// <summary>A template whose widgets are created by code, such as a row of equal cells.</summary>
    public LayoutTemplate(Func<Widget> make) => m_Make = make;

    internal LayoutTemplate(LayoutElement? element, ClassScope? scope) => (m_Element, m_Scope) = (element, scope);

    internal static readonly LayoutTemplate Empty = new(null, null);

    /// <summary>The size of one widget that is made from the template.</summary>
    public Vector2 Size
    {
        get
        {
            if (field != default) return field;
            Widget sample = Create();
            field = sample.Measure();
            sample.DestroyNow();
            return field;
        }
    }

    public Widget Create(SceneObject? parent = null) => Create(parent, null);

    Widget Create(SceneObject? parent, Type? type)
    {
        if (m_Make is not null)
        {
            Widget made = m_Make();
            made.SetParent(parent);
            if (type is not null) made.Add((Behaviour)Activator.CreateInstance(type)!);
            return made;
        }
        if (m_Element is null) return new Widget("missing", parent);
        LayoutBuilder builder = new() { RootClass = type };
        // Built switched off: no class runs before its fields are filled.
        Widget widget = builder.Build(m_Element, null, m_Scope, isOff: true);
        widget.SetParent(parent);
        widget.SetActive(true);
        return widget;
    }

    public T Create<T>(SceneObject? parent = null) where T : Behaviour
    {
        Widget widget = Create(parent, typeof(T));
        // If the template is faulty or has another class, the caller gets an invisible stand-in to work with.
        return widget.Get<T>() ?? (T)StandIns.Create(typeof(T))!;
    }
}
