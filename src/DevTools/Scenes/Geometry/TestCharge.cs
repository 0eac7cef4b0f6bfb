using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Where a fighter lands who jumps at another one. The battle's own code decides it, with units of a battle.</summary>
sealed class TestCharge : GeometryTest
{
    const float PointBlockDistanceSqrt = 0.5f, Step = 20;

    readonly Contexts m_Contexts = new();
    readonly Handle m_TargetObject = new("target", 3, 1), m_ChargeObject = new("charger", -5, -1), m_Other = new("somebody else", 1, 3);
    readonly Dial m_TargetRadius = new("Target's radius", 0.3f, 2, 1.13f), m_ChargerRadius = new("Charger's radius", 0.3f, 2, 0.8f);

    public override string Name => "Charge";
    public override string Hint => "CHARGE lets the charger jump. Where somebody else stands already, he steps aside.";
    public override IReadOnlyList<Handle> Handles => [m_TargetObject, m_ChargeObject, m_Other];
    public override IReadOnlyList<Dial> Dials => [m_TargetRadius, m_ChargerRadius];
    public override (string Name, Action Do)? Deed => ("Charge", Charge);

    public override void Draw(Sketch sketch)
    {
        sketch.Box(Vector3D.Zero, BattleConstants.FieldHalfWidth, BattleConstants.FieldHalfHeight, Plain);
        sketch.Circle(m_TargetObject.At, m_TargetRadius.Value, Miss);
        sketch.Circle(m_ChargeObject.At, m_ChargerRadius.Value, Hit);
        sketch.Circle(m_Other.At, m_ChargerRadius.Value, Grey);
    }

    public void Charge()
    {
        UnitEntity charger = Unit(m_ChargeObject, m_ChargerRadius), target = Unit(m_TargetObject, m_TargetRadius);
        bool comesFromLeft = charger.position.Value.X < target.position.Value.X;
        if (!ImpactChargeLogic.TryTeleport(charger, target, comesFromLeft) && !ImpactChargeLogic.TryTeleport(charger, target, !comesFromLeft)) return;
        if (Vector3D.DistanceSqrt(charger.position.Value, m_Other.At) < PointBlockDistanceSqrt)
        {
            float angle = Vector3D.Angle(charger.position.Value, Vector3D.Forward);
            if (!ImpactChargeLogic.PickPoint(charger, target, angle + Step)) ImpactChargeLogic.PickPoint(charger, target, angle - Step);
        }
        m_ChargeObject.At = charger.position.Value;
    }

    UnitEntity Unit(Handle handle, Dial radius)
    {
        UnitEntity unit = m_Contexts.unit.CreateEntity();
        unit.AddPosition(handle.At);
        unit.AddColliderRadius(radius.Value);
        return unit;
    }
}
