namespace Tyrmoria.Engine;

/// <summary>Creates invisible substitutes for what a faulty layout lacks, so that its class needs no null checks.</summary>
static class StandIns
{
    public static object? Create(Type type)
    {
        if (type == typeof(LayoutTemplate)) return LayoutTemplate.Empty;
        if (typeof(SceneObject).IsAssignableFrom(type))
            return Hide(type == typeof(SceneObject) || type == typeof(Node) ? new Widget("missing") : (SceneObject?)New(type));
        return Put(type, (Widget?)New(Homes.Of(type)) ?? new Widget("missing"));
    }

    /// <summary>A screen whose file can't be read: it shows the error message, and can be closed like any other.</summary>
    public static Behaviour? Screen(Type type, LayoutException fault)
    {
        SheetFrame sheet = new() { Name = type.Name };
        _ = new FaultPlate(fault.Message, sheet.ParentOf(""));
        // If the screen isn't a dialog, no other code closes it.
        sheet.CloseButton!.Click.Add(() => sheet.SetActive(false));
        return Put(type, sheet);
    }

    static Behaviour? Put(Type type, Widget home)
    {
        home.SetActive(false);
        if (New(type) is not Behaviour behaviour) return null;
        home.Add(behaviour);
        LayoutElement element = new("", 0, type.Name);
        ClassScope scope = new(behaviour, element, null);
        foreach ((string id, Widget part) in home.OwnParts)
            if (scope.FieldOf(id) is not null) scope.Fill(id, element, _ => part);
        scope.Complete(static _ => { });
        return behaviour;
    }

    static SceneObject? Hide(SceneObject? item)
    {
        item?.SetActive(false);
        return item;
    }

    /// <summary>
    /// Creates an object. The constructors of widgets have only parameters with defaults,
    /// and the runtime doesn't count them as constructors without parameters.
    /// </summary>
    internal static object? New(Type type)
    {
        if (type.IsAbstract) return null;
        foreach (var constructor in type.GetConstructors())
        {
            var parameters = constructor.GetParameters();
            if (parameters.All(static parameter => parameter.HasDefaultValue))
                return constructor.Invoke([.. parameters.Select(static parameter => parameter.DefaultValue)]);
        }
        return null;
    }
}
