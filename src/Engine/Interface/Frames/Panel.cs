using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The cream face of most screens, with tabs on its upper edge if it has any. Its children lie on top of each other.</summary>
public sealed class Panel : Box
{
    const float TabsHeight = 36;

    TabRow? m_Tabs;

    public Panel(string name = "", SceneObject? parent = null) : base(name, parent) => (Flow, Pad) = (Flow.Stack, 28);

    SKRect Face => new(0, m_Tabs is { ActiveSelf: true } ? TabsHeight : 0, Size.X, Size.Y);

    public override SKRect Inside => Pad.Inside(Face);

    protected override Vector2 MeasureContents(float room)
    {
        FindTabs();
        return base.MeasureContents(room) + new Vector2(0, Face.Top);
    }

    void FindTabs()
    {
        m_Tabs = null;
        foreach (SceneObject child in Children)
            if (child is TabRow tabs) m_Tabs = tabs;
    }

    protected override void ArrangeContents()
    {
        FindTabs();
        base.ArrangeContents();
        if (m_Tabs is not { ActiveSelf: true } tabs) return;
        float room = Size.X - 2 * tabs.Shift.X;
        tabs.Arrange(tabs.Shift.X, tabs.Shift.Y, MathF.Min(room, tabs.Measure(room).X), Tab.Tall);
    }

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        m_Tabs?.PaintLeaves(canvas, alpha);
        ArtLibrary.Shared.Kit.Panel(canvas, Face, alpha);
    }
}
