/*
 * Each frame, every active walker passes through Walk, which gives up a lost target, stops at a
 * reached one, or else moves on. Plan runs only when a countdown on the unit has expired and may
 * store an offset from the target; UpdateMove runs every frame and turns target and offset into a
 * destination. The offset component thus carries the decision from one plan to the next, and
 * StopWalking clears it.
 */
namespace Tyrmoria.Battle;

/// <summary>
/// Walks units up to their targets. When a standing ally is in the way, the unit looks for a free place beside it on the
/// circle around the target; where there is none it walks straight on.
/// </summary>
public sealed class AttackMoveToTargetSystem(Contexts contexts) : IExecuteSystem
{
    const float MoveTargetUpdateTime = 0.1f;

    readonly Group<UnitEntity> m_Walkers = contexts.unit.GetGroup(UnitMatcher.AllOf(UnitMatcher.AttackMoveToTarget, UnitMatcher.Active)
        .NoneOf(UnitMatcher.Killed, UnitMatcher.Corpse, UnitMatcher.Destroyed));
    /// <summary>
    /// Walk removes the component that the group matches on, so the loop runs over a copy in this
    /// reused buffer.
    /// </summary>
    readonly List<UnitEntity> _buffer = new(32);

    public void Execute()
    {
        if (m_Walkers.Count == 0) return;
        float delta = contexts.gameState.deltaTime.Value;
        foreach (UnitEntity unit in m_Walkers.GetEntities(_buffer))
        {
            if (unit.hasAttackTarget) Walk(unit, delta);
            else StopWalking(unit);
        }
    }

    void Walk(UnitEntity unit, float delta)
    {
        // Fails both for a target that no longer exists and for a killed one.
        if (contexts.unit.GetEntityWithId(unit.attackTarget.UnitId) is not { isKilled: false } target)
        {
            if (unit.hasMove) unit.RemoveMove();
            StopWalking(unit);
            unit.RemoveAttackTarget();
            unit.isAttackFindTarget = true;
            return;
        }

        Group<UnitEntity> allies = contexts.meta.groups.value.LiveUnits(unit.isSidePlayer);
        bool ignoresAllies = unit.hasAttackMoveToTargetOffset && unit.attackMoveToTargetOffset.Ignore;
        // Being in range isn't enough: the unit must not stop on a blocked place, unless its last
        // plan found no free one.
        if (unit.IsInAttackRadius(target) && (ignoresAllies || !SideStep.IsBlocked(unit, unit.position.Value, allies)))
        {
            if (unit.hasMove) unit.RemoveMove();
            StopWalking(unit);
            unit.ReplaceAttackTarget(target.id.Value);
            return;
        }

        // With 0.1 left and frames of 0.03, the fourth frame reaches -0.02, plans and starts again
        // at 0.1. Between plans the unit still follows a moving target.
        float left = unit.attackMoveToTarget.UpdateTime - delta;
        unit.ReplaceAttackMoveToTarget(left > 0 ? left : MoveTargetUpdateTime);
        if (left <= 0) Plan(unit, target, allies);
        UpdateMove(unit, target);
    }

    /// <summary>Decides whether the unit goes straight to its target or to a place beside it.</summary>
    static void Plan(UnitEntity unit, UnitEntity target, Group<UnitEntity> allies)
    {
        if (unit.hasAttackMoveToTargetOffset && !KeepsOffset(unit, target, allies)) unit.RemoveAttackMoveToTargetOffset();
        if (unit.hasAttackMoveToTargetOffset) return;

        // Side steps matter only close up: radii of 0.5 for the unit and 1 for the target give
        // 2.5, compared as 6.25 because the distance is squared.
        float near = 3 * unit.colliderRadius.Value + target.colliderRadius.Value;
        if (Vector3D.DistanceSqrt(unit.position.Value, target.position.Value) > near * near || allies.Count < 2) return;
        if (!SideStep.IsBlocked(unit, SideStep.DirectPoint(unit, target), allies)) return;

        bool isFound = SideStep.TryFind(unit, target, allies, out Vector3D point);
        // A failed search is stored too, as Ignore with a zero offset. It spares the unit a new
        // search at the next plan and lets it stop among allies.
        unit.AddAttackMoveToTargetOffset(target.id.Value, isFound ? point - target.position.Value : Vector3D.Zero, !isFound);
    }

    /// <summary>
    /// An offset ends when the target moves or is another one. Ignore otherwise lasts, while a
    /// found place is also given up once the direct way is free or the unit stands exactly on it.
    /// </summary>
    static bool KeepsOffset(UnitEntity unit, UnitEntity target, Group<UnitEntity> allies)
    {
        AttackMoveToTargetOffsetComponent offset = unit.attackMoveToTargetOffset;
        if (target.hasMove || offset.TargetId != target.id.Value) return false;
        return offset.Ignore
            || (SideStep.IsBlocked(unit, SideStep.DirectPoint(unit, target), allies) && unit.position.Value != Destination(unit, target));
    }

    /// <summary>
    /// A destination with the same X counts as not flipped.
    /// </summary>
    static void UpdateMove(UnitEntity unit, UnitEntity target)
    {
        Vector3D destination = Destination(unit, target);
        unit.ReplaceMove(destination, unit.GetMoveSpeed());
        unit.isFlipped = destination.X < unit.position.Value.X;
    }

    /// <summary>
    /// Without a place beside the target, the point is kept inside the field by the unit's radius:
    /// a half width of 10 and a radius of 0.5 limit X to 9.5 either way. A found place is returned
    /// unclamped.
    /// </summary>
    static Vector3D Destination(UnitEntity unit, UnitEntity target)
    {
        Vector3D place = target.position.Value;
        if (unit.hasAttackMoveToTargetOffset && !unit.attackMoveToTargetOffset.Ignore) return place + unit.attackMoveToTargetOffset.Value;
        float width = BattleConstants.FieldHalfWidth - unit.colliderRadius.Value, height = BattleConstants.FieldHalfHeight - unit.colliderRadius.Value;
        return new Vector3D(MathUtils.Clamp(place.X, -width, width), place.Y, MathUtils.Clamp(place.Z, -height, height));
    }

    /// <summary>
    /// Needs the walking component to be present. It leaves the move component alone, so callers in
    /// Walk remove that themselves.
    /// </summary>
    static void StopWalking(UnitEntity unit)
    {
        unit.RemoveAttackMoveToTarget();
        if (unit.hasAttackMoveToTargetOffset) unit.RemoveAttackMoveToTargetOffset();
    }
}
