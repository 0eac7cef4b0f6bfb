using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Where a unit that is pushed away from its attacker leaves a rectangle.</summary>
sealed class TestPointOnRect : GeometryTest
{
    const float HalfWidth = 4, HalfHeight = 2;

    readonly Handle m_Object = new("object", 1, 0.5f), m_Caster = new("caster", -2, -0.8f);

    public override string Name => "Way out";
    public override string Hint => "The second arrow ends where the way from the caster through the object leaves the box.";
    public override IReadOnlyList<Handle> Handles => [m_Object, m_Caster];

    public override void Draw(Sketch sketch)
    {
        sketch.Box(Vector3D.Zero, HalfWidth, HalfHeight, Plain);
        sketch.Arrow(m_Caster.At, m_Object.At, Yellow);
        sketch.Arrow(m_Object.At, Exit(m_Caster.At, m_Object.At), Hit);
    }

    public static Vector3D Exit(Vector3D caster, Vector3D thing)
    {
        Vector3D way = thing - caster;
        bool isToTheRight = way.X > 0;
        Vector3D side = isToTheRight ? Vector3D.Right : Vector3D.Left;
        Vector3D corner = new(isToTheRight ? HalfWidth : -HalfWidth, 0, way.Z > 0 ? HalfHeight : -HalfHeight);
        float toCorner = Vector3D.Angle(side, corner - thing), along = Vector3D.Angle(side, way);
        bool isOverTheEdge = toCorner < along;
        float distance = isOverTheEdge ? way.Z > 0 ? HalfHeight - thing.Z : thing.Z + HalfHeight : isToTheRight ? HalfWidth - thing.X : thing.X + HalfWidth;
        float cosine = MathF.Cos((isOverTheEdge ? 90 - along : along) * MathUtils.Deg2Rad);
        return thing + way.Normalize() * (cosine > 0 ? distance / cosine : distance);
    }
}
