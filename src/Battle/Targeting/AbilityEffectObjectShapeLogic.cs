namespace Tyrmoria.Battle;

/// <summary>Finds the units whose body touches the shape of an effect.</summary>
public static class AbilityEffectObjectShapeLogic
{
    /// <summary>Null in the normal game.</summary>
    public static IAreaDrawer? Drawer { get; set; }

    /// <summary>Adds the units that lie in the shape and pass the tests of the effect.</summary>
    public static void ResolveObjects(Contexts contexts, Group<UnitEntity> units, List<UnitEntity> result,
        AbilityEntity ability, UnitEntity owner, AbilityEffectData effectData, UnitEntity target)
    {
        EffectArea area = EffectArea.Of(effectData.m_Shape, ability.abilityInfo.Level, owner, target);
        if (Drawer is { } drawer) area.Show(drawer, contexts, ability);
        foreach (UnitEntity unit in units)
            if (area.Touches(unit.position.Value, unit.colliderRadius.Value)
                && AbilityEffectObjectLogic.ResolveObject(contexts, unit, ability, effectData.m_Object)) result.Add(unit);
    }

    /// <summary>Whether the line between two points meets a circle around a unit.</summary>
    public static bool CheckLineIntersectCircle(Vector3D point, Vector3D unitPos, Vector3D targetPos, float r)
    {
        (float bx, float bz) = (point.X - targetPos.X, point.Z - targetPos.Z);
        (float ux, float uz) = (unitPos.X - targetPos.X, unitPos.Z - targetPos.Z);
        float length = bx * bx + bz * bz, across = uz * bx - ux * bz, along = ux * bx + uz * bz;
        if (across * across > r * r * length) return false;
        (float ex, float ez) = (point.X - unitPos.X, point.Z - unitPos.Z);
        return ux * ux + uz * uz <= r * r || ex * ex + ez * ez <= r * r || (along >= 0 && along <= length);
    }

    /// <summary>The rectangle runs from its origin towards positive x, with the origin in the middle of its side.</summary>
    public static bool CheckCircleRectIntersection(Vector3D rectOrigin, Vector3D circlePos, float circleRadius, float width, float height)
    {
        float low = rectOrigin.Z - height * 0.5f;
        float dx = circlePos.X - Math.Max(rectOrigin.X, Math.Min(circlePos.X, rectOrigin.X + width));
        float dz = circlePos.Z - Math.Max(low, Math.Min(circlePos.Z, low + height));
        return dx * dx + dz * dz < circleRadius * circleRadius;
    }
}
