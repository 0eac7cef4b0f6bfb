using System.Reflection;

namespace Tyrmoria.Engine;

/// <summary>
/// Creates widgets and classes from the elements of a layout file. A fault costs its element or attribute, never
/// the whole dialog: it is reported, and a placeholder with its text stands where the element should be.
/// </summary>
sealed class LayoutBuilder
{
    const int DeepestPieces = 16;

    public List<LayoutException> Faults { get; } = [];

    /// <summary>The class of the topmost element, if neither its tag nor an attribute names one.</summary>
    public Type? RootClass { get; set; }

    int m_Depth;

    /// <summary>Layout files that contain themselves, perhaps several times: they are built no further.</summary>
    readonly HashSet<string> m_Endless = [];

    void Report(LayoutException fault)
    {
        Faults.Add(fault);
        Log.Error(fault.Message);
    }

    public Widget Build(LayoutElement element, Widget? parent, ClassScope? scope, bool isOff = false)
    {
        int depth = m_Depth;
        try
        {
            Widget widget = Create(element, parent, isOff, out LayoutElement? piece);
            if (piece is null) Furnish(widget, element, scope);
            else BuildPiece(widget, element, piece, scope);
            return widget;
        }
        catch (LayoutException fault)
        {
            Report(fault);
            return new FaultPlate(fault.Message, parent);
        }
        finally
        {
            m_Depth = depth;
        }
    }

    /// <summary>A tag in small letters is a widget, one with a capital the layout file of that name.</summary>
    Widget Create(LayoutElement element, Widget? parent, bool isOff, out LayoutElement? piece)
    {
        LayoutElement at = element;
        piece = null;
        while (char.IsUpper(at.Tag[0]))
        {
            if (++m_Depth > DeepestPieces || m_Endless.Contains(at.Tag))
            {
                m_Endless.Add(at.Tag);
                throw element.Fault($"<{at.Tag}> holds itself");
            }
            at = Layouts.Find(at.Tag) ?? throw element.Fault($"there is no layout file {at.Tag}.xml");
            piece ??= at;
        }
        Widget widget = WidgetTags.Create(at.Tag) ?? throw at.Fault($"there is no widget <{at.Tag}>; there are: {string.Join(", ", WidgetTags.Names)}");
        if (isOff) widget.SetActive(false);
        widget.SetParent(parent);
        return widget;
    }

    void BuildPiece(Widget widget, LayoutElement element, LayoutElement piece, ClassScope? scope)
    {
        if (Layouts.FindClass(element.Tag) is not null) RootClass = null;
        ClassScope? own = Layouts.FindClass(element.Tag) is { } type ? NewScope(type, widget, element, scope) : scope;
        if (char.IsUpper(piece.Tag[0])) BuildPiece(widget, piece, Layouts.Find(piece.Tag)!, own);
        else Furnish(widget, piece, own);
        SetAttributes(widget, element, own);
        foreach (LayoutElement child in element.Children) Add(child, widget, own);
        if (own != scope) own!.Complete(Report);
        Identify(widget, element, scope);
    }

    /// <summary>Gives a new widget its class, attributes and children, and fills the field for it in the class around it.</summary>
    void Furnish(Widget widget, LayoutElement element, ClassScope? scope)
    {
        Type? root = RootClass;
        RootClass = null;
        ClassScope? own = (ClassOf(element, scope) ?? root) is { } type ? NewScope(type, widget, element, scope) : scope;
        SetAttributes(widget, element, own);
        widget.Prepare();
        foreach ((string id, Widget part) in widget.OwnParts)
            if (own?.FieldOf(id) is not null) Guard(element, () => own.Fill(id, element, type => As(part, type)));
        foreach (LayoutElement child in element.Children) Add(child, widget, own);
        if (own != scope) own!.Complete(Report);
        Identify(widget, element, scope);
    }

    static ClassScope NewScope(Type type, Widget widget, LayoutElement element, ClassScope? scope)
    {
        if (!Homes.Of(type).IsInstanceOfType(widget)) throw element.Fault($"{type.Name} lives on a {Homes.Of(type).Name}, which <{element.Tag}> is not");
        return new(widget.Add((Behaviour)(StandIns.New(type) ?? throw element.Fault($"{type.Name} cannot be created"))), element, scope);
    }

    /// <summary>The class named by the element, else the one that its field asks for.</summary>
    static Type? ClassOf(LayoutElement element, ClassScope? scope)
    {
        if (element["class"] is { } name) return Layouts.FindClass(name) ?? throw element.Fault($"there is no class {name}");
        if (element["id"] is not { } id || scope?.FieldOf(id)?.Type is not { } type) return null;
        return typeof(Behaviour).IsAssignableFrom(type) && !type.IsAbstract ? type : null;
    }

    void Add(LayoutElement child, Widget widget, ClassScope? scope)
    {
        if (child.Tag == "template" || widget.HoldsTemplates)
        {
            if (child.Tag == "template" && child.Children.Count != 1)
            {
                Report(child.Fault("a template holds one thing"));
                return;
            }
            LayoutElement content = child.Tag == "template" ? child.Children[0] : child;
            LayoutTemplate template = new(content, new ClassScope(null, content, scope));
            Guard(child, () => { if (child["id"] is { } id) scope?.Fill(id, child, type => type == typeof(LayoutTemplate) ? template : null); });
            widget.AddTemplate(template);
            return;
        }
        int count = child["repeat"] is { } text && int.TryParse(text, out int number) ? number : 1;
        for (int i = 0; i < count; i++) Build(child, widget.ParentOf(child.Tag), scope);
    }

    void Identify(Widget widget, LayoutElement element, ClassScope? scope)
    {
        if (element["id"] is not { } id) return;
        widget.Name = id;
        Guard(element, () => scope?.Fill(id, element, type => As(widget, type)));
    }

    static object? As(Widget widget, Type type)
    {
        if (type.IsInstanceOfType(widget)) return widget;
        return typeof(Behaviour).IsAssignableFrom(type) ? widget.Behaviours.FirstOrDefault(type.IsInstanceOfType) : null;
    }

    void SetAttributes(Widget widget, LayoutElement element, ClassScope? scope)
    {
        foreach ((string name, string value) in element.Attributes)
        {
            if (name is "id" or "class" or "repeat") continue;
            Guard(element, () => Set(widget, element, name, value, scope));
        }
    }

    void Set(Widget widget, LayoutElement element, string name, string value, ClassScope? scope)
    {
        if (name == "visible")
        {
            widget.SetActive((bool)AttributeValues.Read(typeof(bool), value));
            return;
        }
        if (FieldFor(widget, name) is ({ } behaviour, { } field))
        {
            field.SetValue(behaviour, AttributeValues.Read(field.FieldType, value));
            return;
        }
        PropertyInfo property = Attributes.Of(widget.GetType())[name] ??
            throw element.Fault($"<{element.Tag}> has no '{name}'; it has: {string.Join(", ", Attributes.Of(widget.GetType()).Names)}");
        if (property.PropertyType == typeof(Signal))
        {
            ((Signal)property.GetValue(widget)!).FromLayout = (scope ?? throw element.Fault("there is no class here")).Operation(value, widget);
            return;
        }
        bool isTerm = property.IsDefined(typeof(TermAttribute));
        if (isTerm && value is ['{', .. var id, '}'])
        {
            Label label = (widget as ICaptioned)?.Caption ?? throw element.Fault($"<{element.Tag}> has no text of its own");
            scope?.Fill(id, element, type => As(label, type));
            return;
        }
        property.SetValue(widget, AttributeValues.Read(property.PropertyType, isTerm ? Localization.Get(value) : value));
    }

    static (Behaviour?, FieldInfo?) FieldFor(Widget widget, string name)
    {
        foreach (Behaviour behaviour in widget.Behaviours)
            if (ClassFields.Of(behaviour.GetType()).ByAttribute(name) is { } entry) return (behaviour, entry.Field);
        return default;
    }

    void Guard(LayoutElement element, Action step)
    {
        try { step(); }
        catch (LayoutException fault) { Report(fault); }
        catch (TargetInvocationException fault) when (fault.InnerException is ArgumentException inner) { Report(element.Fault(inner.Message)); }
        catch (ArgumentException fault) { Report(element.Fault(fault.Message)); }
    }
}
