using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>One thing under a pointer.</summary>
public readonly record struct RayHit(BoxCollider Collider, float Distance);

/// <summary>Makes a node of the world something that can be pressed.</summary>
public sealed class BoxCollider : Behaviour
{
    static readonly List<BoxCollider> s_Active = [];

    /// <summary>In the node's own units.</summary>
    public SKRect Area { get; set; }

    /// <summary>The part of its area that is visible now, if that is smaller: marks that point at the object point there.</summary>
    public SKRect? Seen { get; set; }

    /// <summary>Says which points of the area belong to it, in the node's own units; null means all.</summary>
    public Func<Vector2, bool>? Shape { get; set; }

    /// <summary>
    /// Distance from the camera. Of two objects under the pointer the nearer one
    /// is hit; of two equally near ones, the one drawn over the other.
    /// </summary>
    public float Distance { get; set; }

    protected override void OnEnabled() => s_Active.Add(this);
    protected override void OnDisabled() => s_Active.Remove(this);

    internal static int Cast(SceneObject root, Vector2 point, Span<RayHit> hits)
    {
        int count = 0;
        for (int i = 0; i < s_Active.Count; i++)
        {
            BoxCollider collider = s_Active[i];
            if (!collider.IsBelow(root) || !collider.Contains(point)) continue;
            int at = count;
            while (at > 0 && collider.IsNearerThan(hits[at - 1].Collider)) at--;
            if (at == hits.Length) continue;
            count = Math.Min(count + 1, hits.Length);
            for (int j = count - 1; j > at; j--) hits[j] = hits[j - 1];
            hits[at] = new(collider, collider.Distance);
        }
        return count;
    }

    bool IsBelow(SceneObject root)
    {
        for (SceneObject? at = Object; at is not null; at = at.Parent)
            if (at == root) return true;
        return false;
    }

    bool Contains(Vector2 point)
    {
        if (Object is not Node node || !Matrix3x2.Invert(node.WorldMatrix, out Matrix3x2 back)) return false;
        Vector2 own = Vector2.Transform(point, back);
        return Area.Contains(own.X, own.Y) && (Shape?.Invoke(own) ?? true);
    }

    bool IsNearerThan(BoxCollider other) => Distance != other.Distance ? Distance < other.Distance : Node.IsDrawnOver((Node)Object, (Node)other.Object);
}
