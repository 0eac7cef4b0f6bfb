namespace Tyrmoria.Battle;

/// <summary>Looks for a free place on the circle around a target, where the walker would touch it.</summary>
static class SideStep
{
    /// <summary>A place is taken if a unit stands this close to it.</summary>
    const float PointBlockDistance = 0.5f;

    const float AngleStep = 20;

    enum Place { Free, Taken, OffLimits }

    /// <summary>Only allies that stand still block a place: those who walk will have gone, and enemies are there to be attacked.</summary>
    public static bool IsBlocked(UnitEntity walker, Vector3D point, Group<UnitEntity> allies)
    {
        foreach (UnitEntity ally in allies)
            if (ally != walker && !ally.hasMove && Vector3D.DistanceSqrt(ally.position.Value, point) <= PointBlockDistance * PointBlockDistance) return true;
        return false;
    }

    /// <summary>Where the walker would touch the target if it went straight on.</summary>
    public static Vector3D DirectPoint(UnitEntity walker, UnitEntity target) =>
        target.position.Value + (walker.position.Value - target.position.Value).Normalize() * Reach(walker, target);

    /// <summary>Tries places farther and farther from the straight way, alternating between both sides.</summary>
    public static bool TryFind(UnitEntity walker, UnitEntity target, Group<UnitEntity> allies, out Vector3D point)
    {
        float angle = Vector3D.Angle((walker.position.Value - target.position.Value).Normalize(), Vector3D.Forward);
        bool isUpperOpen = true, isLowerOpen = true;
        for (int i = 1; isUpperOpen || isLowerOpen; i++)
        {
            if (isUpperOpen && Test(angle + AngleStep * i, out point, out isUpperOpen)) return true;
            if (isLowerOpen && Test(angle - AngleStep * i, out point, out isLowerOpen)) return true;
        }
        point = default;
        return false;

        bool Test(float candidate, out Vector3D place, out bool isSideOpen)
        {
            Place found = Look(walker, target, allies, candidate, out place);
            isSideOpen = found != Place.OffLimits;
            return found == Place.Free;
        }
    }

    static Place Look(UnitEntity walker, UnitEntity target, Group<UnitEntity> allies, float angle, out Vector3D point)
    {
        point = default;
        if (angle is not (> 0 and < 180)) return Place.OffLimits;
        // The angle is measured from the direction of the field's depth, and turned into the half circle on the walker's side.
        float turned = (walker.position.Value.X < target.position.Value.X ? angle + 90 : -angle + 90) * MathUtils.Deg2Rad;
        point = target.position.Value + new Vector3D((float)Math.Cos(turned), 0, (float)Math.Sin(turned)) * Reach(walker, target);
        if (!FieldLogic.IsUnitPointInBounds(walker, point)) return Place.OffLimits;
        return IsBlocked(walker, point, allies) ? Place.Taken : Place.Free;
    }

    static float Reach(UnitEntity walker, UnitEntity target) => walker.colliderRadius.Value + target.colliderRadius.Value;
}
