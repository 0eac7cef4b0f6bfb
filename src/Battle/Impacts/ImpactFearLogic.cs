namespace Tyrmoria.Battle;

/// <summary>A frightened unit runs straight away from the caster, as far as the field goes.</summary>
public static class ImpactFearLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        AbilityImpactFearData data = (AbilityImpactFearData)impact.impactInfo.Data;
        if (unit.HasStun() || !contexts.meta.services.value.Random.Chance(data.m_Chance.Value(ability.abilityInfo.Level)))
        {
            impact.isDestroyed = true;
            return;
        }
        ImpactOverTimeLogic.Apply(contexts, unit, impact, ability);
    }

    public static void OnAdded(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact)
    {
        UnitResetLogic.ResetOnProvokeImpacts(contexts, unit);
        UnitLogic.DestroyOtherImpacts(contexts, unit, impact);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Taunt);
        UnitLogic.DestroyImpacts(contexts, unit, AbilityImpactType.Sleep);
        unit.ReplaceAnimation(SetupMovement(contexts, unit, impact) ? UnitAnimationName.Walking : UnitAnimationName.Idle);
    }

    /// <summary>The unit stops and turns to the middle of the field.</summary>
    public static void OnRemoved(UnitEntity unit)
    {
        if (unit.hasMove) unit.RemoveMove();
        unit.isFlipped = unit.position.Value.X > 0;
        unit.isChangeState = true;
    }

    public static UnitEntity? GetCaster(Contexts contexts, AbilityImpactEntity impact) =>
        contexts.ability.GetEntityWithId(impact.ability.Id) is { } ability ? contexts.unit.GetEntityWithId(ability.owner.UnitId) : null;

    /// <summary>False when the unit stays where it is.</summary>
    public static bool SetupMovement(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact)
    {
        float maxX = BattleConstants.FieldHalfWidth - unit.colliderRadius.Value;
        float maxZ = BattleConstants.FieldHalfHeight - unit.colliderRadius.Value;
        if (!unit.HasAnimationClip(UnitAnimationName.Walking) || maxX < 0 || maxZ < 0) return false;
        if (GetCaster(contexts, impact) is not { } caster || caster == unit) return false;

        Vector3D from = unit.position.Value;
        Vector3D target = FindEdge(from, caster.position.Value, maxX, maxZ);
        if (target == from)
        {
            unit.isFlipped = from.X < caster.position.Value.X;
            return false;
        }
        unit.ReplaceMove(target, unit.GetMoveSpeed());
        unit.isFlipped = target.X < from.X;
        return true;
    }

    /// <summary>The point at which the line from the caster through the unit leaves the field.</summary>
    static Vector3D FindEdge(Vector3D unit, Vector3D caster, float maxX, float maxZ)
    {
        Vector3D away = unit - caster;
        bool toRight = unit.X > caster.X;
        Vector3D side = toRight ? Vector3D.Right : Vector3D.Left;
        Vector3D corner = new(toRight ? maxX : -maxX, 0, unit.Z > caster.Z ? maxZ : -maxZ);
        float angle = Vector3D.Angle(side, away);

        // Past the corner the way ends at a long edge of the field, before it at a short one.
        bool toLongEdge = angle > Vector3D.Angle(side, corner - caster);
        float distance = toLongEdge
            ? away.Z > 0 ? maxZ - unit.Z : maxZ + unit.Z
            : toRight ? maxX - unit.X : maxX + unit.X;
        float cosine = (float)Math.Cos((toLongEdge ? 90 - angle : angle) * MathUtils.Deg2Rad);
        // After a charge the unit may stand closer to the edge than its size allows. It stays there, because the way back would lead to the caster.
        return unit + away.Normalize() * Math.Max(cosine > 0 ? distance / cosine : distance, 0);
    }
}
