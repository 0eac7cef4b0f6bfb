using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Where a fighter steps aside who finds his place taken: twenty degrees to either side.</summary>
sealed class TestAngle : GeometryTest
{
    const float Step = 20;

    readonly Handle m_From = new("target", 0, 0), m_Target = new("who comes", 4, 2);
    readonly Dial m_Radius = new("Radius", 0.5f, 6, 3);

    public override string Name => "Side steps";
    public override string Hint => "White leads to the first place that is tried, yellow to the second.";
    public override IReadOnlyList<Handle> Handles => [m_From, m_Target];
    public override IReadOnlyList<Dial> Dials => [m_Radius];

    public override void Draw(Sketch sketch)
    {
        sketch.Circle(m_From.At, m_Radius.Value, Plain);
        sketch.Line(m_From.At, m_Target.At, Grey);
        float angle = Vector3D.Angle(m_Target.At - m_From.At, Vector3D.Forward);
        foreach ((float way, SKColor colour) in (ReadOnlySpan<(float, SKColor)>)[(angle + Step, Plain), (angle - Step, Yellow)])
        {
            if (way is <= 0 or >= 180) continue;
            (float sin, float cos) = MathF.SinCos(ImpactChargeLogic.AdjustAngle(m_Target.At, m_From.At, way) * MathUtils.Deg2Rad);
            sketch.Line(m_From.At, m_From.At + new Vector3D(cos, 0, sin) * m_Radius.Value, colour);
        }
    }
}
