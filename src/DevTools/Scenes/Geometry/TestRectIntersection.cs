using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Shows which targets an ability along a strip reaches.</summary>
sealed class TestRectIntersection : GeometryTest
{
    readonly Handle m_Origin = new("strip", -4, 0), m_CirclePos = new("target", 0, 1);
    readonly Dial m_Width = new("Length", 0.5f, 12, 5), m_Height = new("Width", 0.2f, 6, 1),
        m_RectAngle = new("Angle", -180, 180, 25), m_CircleRadius = new("Target's radius", 0.2f, 3, 1);

    public override string Name => "Strip";
    public override string Hint => "Grey lies the strip before it turns, and white the target as the strip sees it. Green is whoever is reached.";
    public override IReadOnlyList<Handle> Handles => [m_Origin, m_CirclePos];
    public override IReadOnlyList<Dial> Dials => [m_Width, m_Height, m_RectAngle, m_CircleRadius];

    public override void Draw(Sketch sketch)
    {
        Vector3D seen = Seen(m_Origin.At, m_RectAngle.Value, m_CirclePos.At);
        SKColor colour = Touches(m_Origin.At, m_Width.Value, m_Height.Value, m_RectAngle.Value, m_CirclePos.At, m_CircleRadius.Value) ? Hit : Miss;
        DrawStrip(0, Grey);
        DrawStrip(m_RectAngle.Value, colour);
        sketch.Circle(seen, m_CircleRadius.Value, Plain);
        sketch.Circle(m_CirclePos.At, m_CircleRadius.Value, colour);

        void DrawStrip(float angle, SKColor of)
        {
            float half = m_Height.Value / 2;
            sketch.Outline([Corner(0, -half), Corner(m_Width.Value, -half), Corner(m_Width.Value, half), Corner(0, half)], of);
            Vector3D Corner(float x, float z) => m_Origin.At + Sketch.Turned(x, z, angle);
        }
    }

    /// <summary>Where the target would be if the strip had not turned.</summary>
    static Vector3D Seen(Vector3D origin, float angle, Vector3D target) => origin + Sketch.Turned(target.X - origin.X, target.Z - origin.Z, -angle);

    public static bool Touches(Vector3D origin, float width, float height, float angle, Vector3D target, float targetRadius) =>
        AbilityEffectObjectShapeLogic.CheckCircleRectIntersection(origin, Seen(origin, angle, target), targetRadius, width, height);
}
