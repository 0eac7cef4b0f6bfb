using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A scene object with a place and a picture. Its place is relative to its parent; y goes down, as on the picture.
/// </summary>
public class Node(string name = "", SceneObject? parent = null) : SceneObject(name, parent)
{
    public Vector2 Position;
    public Vector2 Scale = Vector2.One;

    /// <summary>Degrees, clockwise.</summary>
    public float Rotation;

    /// <summary>Fades the node with everything below it.</summary>
    public float Alpha = 1;

    /// <summary>Nodes of one parent are drawn from the lowest to the highest, equal ones in the tree's order.</summary>
    public int SortingOrder
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            (Parent as Node)?.m_Sorted.Clear();
        }
    }

    readonly List<Node> m_Sorted = [];

    /// <summary>From this node's own units to its parent's.</summary>
    public virtual Matrix3x2 LocalMatrix =>
        Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateRotation(Rotation * MathF.PI / 180) * Matrix3x2.CreateTranslation(Position);

    /// <summary>From this node's own units to those of the topmost node.</summary>
    public Matrix3x2 WorldMatrix => Parent is Node above ? LocalMatrix * above.WorldMatrix : LocalMatrix;

    public Vector2 WorldPosition
    {
        get => Vector2.Transform(Vector2.Zero, WorldMatrix);
        set => Position = Parent is Node above && Matrix3x2.Invert(above.WorldMatrix, out Matrix3x2 back) ? Vector2.Transform(value, back) : value;
    }

    /// <summary>Draws the node and what hangs below it.</summary>
    public void DrawTree(SKCanvas canvas, float alpha = 1)
    {
        alpha *= Alpha;
        if (!ActiveSelf || alpha <= 0) return;
        int saved = canvas.Save();
        Matrix3x2 m = LocalMatrix;
        canvas.Concat(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
        int traces = Traces.Count;
        Draw(canvas, alpha);
        // A node that has left no trace may look different anywhere.
        if (Traces.AreKept && Traces.Count == traces && HasPicture) Traces.LeaveEverywhere(this);
        DrawChildren(canvas, alpha);
        canvas.RestoreToCount(saved);
    }

    /// <summary>false for nodes that only hold others.</summary>
    private protected virtual bool HasPicture => GetType() != typeof(Node);

    /// <summary>Draws the node's own picture, in its own units. Alpha already contains that of everything above it.</summary>
    protected virtual void Draw(SKCanvas canvas, float alpha) { }

    /// <summary>From the lowest to the highest.</summary>
    internal List<Node> ChildrenAsDrawn
    {
        get
        {
            if (m_Sorted.Count == 0) SortChildren();
            return m_Sorted;
        }
    }

    protected virtual void DrawChildren(SKCanvas canvas, float alpha)
    {
        if (m_Sorted.Count == 0) SortChildren();
        // By index: drawing changes no tree, but a list's enumerator would cost a check each time.
        for (int i = 0; i < m_Sorted.Count; i++) m_Sorted[i].DrawTree(canvas, alpha);
    }

    /// <summary>Whether the first node covers the second one where they overlap.</summary>
    public static bool IsDrawnOver(Node first, Node second)
    {
        int firstDepth = first.Depth, secondDepth = second.Depth;
        Node a = first, b = second;
        for (int depth = firstDepth; depth > secondDepth; depth--) a = (Node)a.Parent!;
        for (int depth = secondDepth; depth > firstDepth; depth--) b = (Node)b.Parent!;
        // One above the other in the tree: what hangs below is drawn later.
        if (a == b) return firstDepth > secondDepth;
        while (a.Parent != b.Parent && a.Parent is Node aboveA && b.Parent is Node aboveB) (a, b) = (aboveA, aboveB);
        return a.SortingOrder != b.SortingOrder ? a.SortingOrder > b.SortingOrder : a.SiblingIndex > b.SiblingIndex;
    }

    int Depth => Parent is Node above ? above.Depth + 1 : 0;

    protected override void OnTreeChanged()
    {
        m_Sorted.Clear();
        (Parent as Node)?.m_Sorted.Clear();
    }

    void SortChildren()
    {
        foreach (SceneObject child in Children)
        {
            if (child is not Node node) continue;
            int at = m_Sorted.Count;
            while (at > 0 && m_Sorted[at - 1].SortingOrder > node.SortingOrder) at--;
            m_Sorted.Insert(at, node);
        }
    }
}
