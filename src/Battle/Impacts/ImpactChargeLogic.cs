namespace Tyrmoria.Battle;

/// <summary>A unit jumps next to another one.</summary>
public static class ImpactChargeLogic
{
    /// <summary>The squared distance below which two allies stand on the same spot.</summary>
    const float PointBlockDistanceSqrt = 0.5f;

    /// <summary>Degrees of the step to the side from such a spot.</summary>
    const float AngleTestDiff = 20;

    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        impact.isDestroyed = true;
        if (!impact.hasAbilityTarget) return;
        bool isOwnTarget = impact.abilityTarget.UnitId == unit.id.Value;
        UnitEntity? charger = contexts.unit.GetEntityWithId(isOwnTarget ? ability.owner.UnitId : impact.abilityTarget.UnitId);
        if (!charger.IsAlive()) return;

        bool comesFromLeft = charger.position.Value.X < unit.position.Value.X;
        if (!TryTeleport(charger, unit, comesFromLeft) && !TryTeleport(charger, unit, !comesFromLeft)) return;
        FixPosition(contexts, charger, unit);
        FxLogic.PlaySimpleFx(contexts, unit, impact.impactInfo.Data.m_ObjectFx);
    }

    public static bool TryTeleport(UnitEntity chargeUnit, UnitEntity targetUnit, bool toLeftSide)
    {
        Vector3D target = targetUnit.position.Value;
        float own = chargeUnit.colliderRadius.Value;
        float reach = own + targetUnit.colliderRadius.Value;
        float x = toLeftSide ? target.X - reach : target.X + reach;
        if (x is not (> -BattleConstants.FieldHalfWidth and < BattleConstants.FieldHalfWidth)) return false;

        // At the long edges of the field the unit moves inwards and closer.
        float shift = Math.Max(target.Z + own - BattleConstants.FieldHalfHeight, 0) + Math.Min(target.Z - own + BattleConstants.FieldHalfHeight, 0);
        if (shift != 0)
        {
            float closer = MathF.Sqrt(reach * reach - (own - targetUnit.colliderRadius.Value) * (own - targetUnit.colliderRadius.Value));
            x = toLeftSide ? target.X - closer : target.X + closer;
        }
        chargeUnit.ReplacePosition(new(x, 0, target.Z - shift));
        return true;
    }

    /// <summary>Moves the unit aside if an ally already stands there.</summary>
    public static void FixPosition(Contexts contexts, UnitEntity chargeUnit, UnitEntity targetUnit)
    {
        if (!IsOnAlly(contexts, chargeUnit, targetUnit)) return;
        // Measured from the middle of the field, not from the target: the distances are tuned to it.
        float angle = Vector3D.Angle(chargeUnit.position.Value, Vector3D.Forward);
        float step = contexts.meta.services.value.Random.Value() > 0.5f ? AngleTestDiff : -AngleTestDiff;
        if (!PickPoint(chargeUnit, targetUnit, angle + step)) PickPoint(chargeUnit, targetUnit, angle - step);
    }

    static bool IsOnAlly(Contexts contexts, UnitEntity chargeUnit, UnitEntity targetUnit)
    {
        foreach (UnitEntity ally in contexts.meta.groups.value.LiveUnits(chargeUnit.isSidePlayer))
            if (ally != targetUnit && ally != chargeUnit && !ally.hasMove
                && Vector3D.DistanceSqrt(ally.position.Value, chargeUnit.position.Value) < PointBlockDistanceSqrt) return true;
        return false;
    }

    /// <summary>Moves the unit next to the target, in the direction of this angle. False if that place is outside the field.</summary>
    public static bool PickPoint(UnitEntity chargeUnit, UnitEntity targetUnit, float angle)
    {
        Vector3D target = targetUnit.position.Value;
        float radians = AdjustAngle(chargeUnit.position.Value, target, angle) * MathUtils.Deg2Rad;
        float reach = chargeUnit.colliderRadius.Value + targetUnit.colliderRadius.Value;
        float x = target.X + reach * (float)Math.Cos(radians), z = target.Z + reach * (float)Math.Sin(radians);
        if (x is < -BattleConstants.FieldHalfWidth or > BattleConstants.FieldHalfWidth) return false;
        if (z is < -BattleConstants.FieldHalfHeight or > BattleConstants.FieldHalfHeight) return false;
        chargeUnit.ReplacePosition(new(x, target.Y, z));
        return true;
    }

    public static float AdjustAngle(Vector3D chargePos, Vector3D targetPos, float angle) => (chargePos.X < targetPos.X ? angle : -angle) + 90;
}
