using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Shows which targets a fan-shaped ability reaches.</summary>
sealed class TestConeIntersection : GeometryTest
{
    readonly Handle m_Apex = new("cone", -4, 0), m_Target = new("target", 0.5f, 2.2f);
    readonly Dial m_Radius = new("Radius", 0.5f, 10, 5), m_ConeAngle = new("Angle", 5, 180, 60),
        m_TargetRadius = new("Target's radius", 0.2f, 3, 1), m_IsFlipped = new("Looks to the left", 0, 1, 0);

    public override string Name => "Cone";
    public override string Hint => "The target is green when the cone reaches it. Who only touches an edge counts as well.";
    public override IReadOnlyList<Handle> Handles => [m_Apex, m_Target];
    public override IReadOnlyList<Dial> Dials => [m_Radius, m_ConeAngle, m_TargetRadius, m_IsFlipped];

    public override void Draw(Sketch sketch)
    {
        bool isFlipped = m_IsFlipped.Value >= 0.5f;
        (Vector3D upper, Vector3D lower) = Edges(m_Apex.At, isFlipped, m_ConeAngle.Value, m_Radius.Value);
        sketch.Circle(m_Apex.At, m_Radius.Value, Plain);
        sketch.Line(m_Apex.At, upper, Plain);
        sketch.Line(m_Apex.At, lower, Plain);
        SKColor colour = Touches(m_Apex.At, isFlipped, m_ConeAngle.Value, m_Radius.Value, m_Target.At, m_TargetRadius.Value) ? Hit : Miss;
        sketch.Circle(m_Target.At, m_TargetRadius.Value, colour);
    }

    static (Vector3D Upper, Vector3D Lower) Edges(Vector3D apex, bool isFlipped, float angle, float radius)
    {
        (float sin, float cos) = MathF.SinCos(angle / 2 * MathUtils.Deg2Rad);
        float x = (isFlipped ? -radius : radius) * cos;
        return (apex + new Vector3D(x, 0, radius * sin), apex + new Vector3D(x, 0, -radius * sin));
    }

    public static bool Touches(Vector3D apex, bool isFlipped, float angle, float radius, Vector3D target, float targetRadius)
    {
        Vector3D way = target - apex;
        if (way.SqrtMagnitude > (radius + targetRadius) * (radius + targetRadius)) return false;
        if (Vector3D.Angle(isFlipped ? Vector3D.Left : Vector3D.Right, way) <= angle / 2) return true;
        (Vector3D upper, Vector3D lower) = Edges(apex, isFlipped, angle, radius);
        return AbilityEffectObjectShapeLogic.CheckLineIntersectCircle(upper, target, apex, targetRadius)
            || AbilityEffectObjectShapeLogic.CheckLineIntersectCircle(lower, target, apex, targetRadius);
    }
}
