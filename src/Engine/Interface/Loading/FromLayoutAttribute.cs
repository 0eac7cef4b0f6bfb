namespace Tyrmoria.Engine;

/// <summary>
/// The field is filled by the layout file: <c>m_ButtonClose</c> by the widget with <c>id="ButtonClose"</c>, an array by all
/// widgets with that id in the order of the file, a plain value by the attribute <c>button-close</c> of the class's element.
/// A field whose type says that it may be null may be missing there.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FromLayoutAttribute : Attribute;

/// <summary>Only code may set the property; layout files cannot.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class NoAttributeAttribute : Attribute;

/// <summary>The property's name in layout files, where a short one reads better.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AttributeNameAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>Layout files give the key of a text here, never the text itself.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class TermAttribute : Attribute;
