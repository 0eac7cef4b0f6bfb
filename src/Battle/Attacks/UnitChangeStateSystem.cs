/*
 * Handles the request that a unit sends when an attack or cast has ended, and passes it on by
 * setting the component to which the next system reacts.
 */
namespace Tyrmoria.Battle;

/// <summary>Decides what a unit does next: a waiting cast first, then its old target, then a new one.</summary>
public sealed class UnitChangeStateSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.ChangeState))
{
    protected override bool Filter(UnitEntity unit) => unit.isChangeState && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            unit.isChangeState = false;
            // The request is already spent here, so a unit held by one of these needs a new one
            // afterwards.
            if (unit.hasImpactsOverTime && (unit.HasStun() || unit.HasFear() || unit.HasSleep())) continue;

            if (unit.hasTriggeredAbilities && unit.CanCastAbilities())
            {
                // The list stays the same, but replacing it reports a change to whatever watches
                // the queue.
                unit.ReplaceTriggeredAbilities(unit.triggeredAbilities.List);
                if (UnitLogic.HasTriggeredAnimationAbilities(unit, contexts.ability)) continue;
            }
            if (unit.hasAttackTarget && contexts.unit.GetEntityWithId(unit.attackTarget.UnitId) is { isKilled: false })
            {
                // Setting the same id again wakes AttackResolveSystem, which starts the next
                // attack.
                unit.ReplaceAttackTarget(unit.attackTarget.UnitId);
                continue;
            }
            if (unit.hasAttackTarget) unit.RemoveAttackTarget();
            unit.isAttackFindTarget = true;
            unit.ReplaceAnimation(UnitAnimationName.Idle);
        }
    }
}
