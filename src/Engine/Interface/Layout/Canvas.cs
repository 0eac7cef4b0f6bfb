using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A sheet of the interface. Sheets lie on each other by their order alone, wherever they hang in the tree: a dialog has
/// one, and so has what must lie between or above dialogs.
/// </summary>
public class Canvas : Widget
{
    bool m_IsTurn;

    public Canvas(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        Interface.Add(this);
        // It has the window's size even with nothing on it.
        InvalidateLayout();
    }

    /// <summary>Its order counted from that of the sheet around it; left out, <see cref="Node.SortingOrder"/> is the order.</summary>
    public int? Above { get; set; }

    /// <summary>Off: it may be larger than the list in which it opens, and is still seen and pressed whole.</summary>
    internal bool IsMasked { get; init; } = true;

    /// <summary>Off: nothing on this sheet can be pressed, and what lies below can.</summary>
    public bool TakesInput { get; set; } = true;

    /// <summary>On: presses end here, wherever they are. Nothing on this sheet hears of them, and nothing below it either.</summary>
    public bool IsShut { get; set; }

    public int Order => Above is { } above && Outer is { } outer ? outer.Order + above : SortingOrder;

    Canvas? Outer
    {
        get
        {
            for (SceneObject? at = Parent; at is not null; at = at.Parent)
                if (at is Canvas canvas) return canvas;
            return null;
        }
    }

    /// <summary>A sheet that lies in no other widget is as large as the window.</summary>
    protected override void LayoutAsTop() => Arrange(0, 0, Interface.Size.X, Interface.Size.Y);

    public override Matrix3x2 LocalMatrix => Parent is Widget ? base.LocalMatrix : Matrix3x2.CreateTranslation(Offset) * Scaled;

    Matrix3x2 Scaled => Scale == Vector2.One ? Matrix3x2.Identity : Matrix3x2.CreateScale(Scale, Size * Pivot);

    /// <summary>Whoever draws the tree around it passes it by; it is drawn when its order comes.</summary>
    internal void DrawInTurn(SKCanvas canvas, float alpha)
    {
        m_IsTurn = true;
        DrawTree(canvas, alpha);
        m_IsTurn = false;
    }

    /// <summary>Nothing below it can be seen.</summary>
    internal virtual bool CoversAll => false;

    /// <summary>Called just before it is switched off: its last picture fades away.</summary>
    public void FadeOut() => Ghost.Of(this);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (m_IsTurn) PaintSheet(canvas, alpha);
    }

    protected virtual void PaintSheet(SKCanvas canvas, float alpha) { }

    protected override void DrawChildren(SKCanvas canvas, float alpha)
    {
        if (!m_IsTurn) return;
        // A sheet among the children has its own turn.
        m_IsTurn = false;
        base.DrawChildren(canvas, alpha);
    }

    protected override void OnDestroyed()
    {
        Interface.Remove(this);
        base.OnDestroyed();
    }
}
