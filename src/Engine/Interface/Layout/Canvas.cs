using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A sheet of the interface. Sheets are drawn by their <see cref="Order"/> alone, wherever they are in the
/// tree: each dialog has a sheet, and so has everything that must lie between or above dialogs.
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

    /// <summary>Its order relative to that of the sheet around it; if it is null, <see cref="Node.SortingOrder"/> is the order.</summary>
    public int? Above { get; set; }

    /// <summary>false: the sheet may reach beyond the list in which it opens, and is still visible and can be pressed there.</summary>
    internal bool IsMasked { get; init; } = true;

    /// <summary>false: nothing on this sheet can be pressed, and presses reach what lies below.</summary>
    public bool TakesInput { get; set; } = true;

    /// <summary>true: the sheet swallows all presses. Neither its own widgets nor anything below it gets them.</summary>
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

    /// <summary>Draws the sheet when its order comes. When the tree around it is drawn, it is left out.</summary>
    internal void DrawInTurn(SKCanvas canvas, float alpha)
    {
        m_IsTurn = true;
        DrawTree(canvas, alpha);
        m_IsTurn = false;
    }

    /// <summary>Whether it hides everything below it.</summary>
    internal virtual bool CoversAll => false;

    /// <summary>Fades out the last picture of the sheet. Call it just before the sheet is switched off.</summary>
    public void FadeOut() => Ghost.Of(this);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (m_IsTurn) PaintSheet(canvas, alpha);
    }

    protected virtual void PaintSheet(SKCanvas canvas, float alpha) { }

    protected override void DrawChildren(SKCanvas canvas, float alpha)
    {
        if (!m_IsTurn) return;
        // A sheet among the children is drawn when its own order comes.
        m_IsTurn = false;
        base.DrawChildren(canvas, alpha);
    }

    protected override void OnDestroyed()
    {
        Interface.Remove(this);
        base.OnDestroyed();
    }
}
