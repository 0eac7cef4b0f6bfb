using System.Reflection;

namespace Tyrmoria.Engine;

/// <summary>Knows which widget classes paint a picture of their own. Each class is checked only once.</summary>
static class Painters
{
    static readonly Dictionary<Type, bool> s_Known = [];

    public static bool Contains(Type widget)
    {
        if (!s_Known.TryGetValue(widget, out bool paints))
            s_Known[widget] = paints = Overrides(widget, "Paint", typeof(Widget), typeof(Canvas)) || Overrides(widget, "PaintSheet", typeof(Canvas));
        return paints;
    }

    static bool Overrides(Type widget, string method, params Type[] plain) =>
        widget.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic) is { DeclaringType: { } own } && !plain.Contains(own);
}
