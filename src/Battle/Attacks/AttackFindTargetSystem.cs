/*
 * Answers a unit's request for a target. A unit that still has a living target keeps it; otherwise
 * Choose looks among the living units of the other side. A found target is written to the unit,
 * which wakes AttackResolveSystem. If there is none, the unit idles for a moment and asks again.
 */
namespace Tyrmoria.Battle;

/// <summary>
/// Chooses the enemy that a unit attacks. A melee unit takes its first target from its own line. All other targets follow from the unit's preference.
/// </summary>
public sealed class AttackFindTargetSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.AttackFindTarget))
{
    protected override bool Filter(UnitEntity unit) => unit.isAttackFindTarget && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            // Cleared before anything else, so that setting it again later counts as a new change.
            unit.isAttackFindTarget = false;
            if (!UnitLogic.CanChooseTarget(unit)) continue;
            if (unit.hasAttackTarget)
            {
                if (contexts.unit.GetEntityWithId(unit.attackTarget.UnitId) is { isKilled: false }) continue;
                unit.RemoveAttackTarget();
            }
            if (Choose(unit) is { } target) unit.ReplaceAttackTarget(target.id.Value);
            else UnitLogic.FindTargetWithDelay(contexts, unit);
        }
    }

    UnitEntity? Choose(UnitEntity unit)
    {
        GroupsComponent groups = contexts.meta.groups.value;
        ListPool<UnitEntity> pool = contexts.meta.listPool.value.Units;
        // The list is borrowed from the pool and must go back before the method returns; a new
        // early return would have to release it too.
        List<UnitEntity> candidates = groups.LiveUnits(!unit.isSidePlayer).GetEntities(pool.Claim());

        UnitEntity? target = null;
        if (!unit.isRanged && unit.shouldAttackTargetInLine)
        {
            // Used up by the first search, even if no enemy stands in the line. The preference
            // then decides in the same call.
            unit.shouldAttackTargetInLine = false;
            target = NearestInLine(unit, candidates);
        }
        target ??= AttackModifierLogic.GetTarget(contexts.meta, unit, candidates);
        pool.Release(candidates);
        return target;
    }

    UnitEntity? NearestInLine(UnitEntity unit, List<UnitEntity> candidates)
    {
        UnitEntity? nearest = null;
        float least = float.MaxValue;
        foreach (UnitEntity candidate in candidates)
        {
            // Enemies in other lines don't count here, however near they are, so the result can be
            // null.
            if (!FieldLogic.AreUnitsFromSameLine(contexts.meta.field, unit, candidate)) continue;
            float distance = Vector3D.DistanceSqrt(unit.position.Value, candidate.position.Value);
            // At equal distance the earlier candidate stays.
            if (distance >= least) continue;
            (nearest, least) = (candidate, distance);
        }
        return nearest;
    }
}
