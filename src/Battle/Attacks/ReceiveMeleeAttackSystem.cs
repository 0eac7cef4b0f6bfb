/*
 * Takes the id of the last melee attacker from the unit and, if that enemy lives and the unit may
 * reply, makes it the new attack target, which wakes AttackResolveSystem.
 */
namespace Tyrmoria.Battle;

/// <summary>Makes a unit attack the enemy that strikes it, unless the unit is busy with a melee attack or a cast.</summary>
public sealed class ReceiveMeleeAttackSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.ReceivedMeleeAttack))
{
    protected override bool Filter(UnitEntity unit) => unit.hasReceivedMeleeAttack && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            // Read first, because the component is removed whether or not the unit replies.
            int attackerId = unit.receivedMeleeAttack.FromUnitId;
            unit.RemoveReceivedMeleeAttack();
            if (contexts.unit.GetEntityWithId(attackerId) is { isKilled: false } && CanReply(unit)) unit.ReplaceAttackTarget(attackerId);
        }
    }

    bool CanReply(UnitEntity unit)
    {
        if (!UnitLogic.CanChooseTarget(unit)) return false;
        if (!unit.hasAction || contexts.action.GetEntityWithId(unit.action.Id) is not { hasActionType: true } action) return true;
        // A unit that is shooting breaks off to defend itself, while one that already strikes at
        // close range keeps its target.
        return action.actionType.Value switch
        {
            ActionType.UnitAttack => unit is { isRanged: true, isRangedMelee: false },
            ActionType.UnitCastAbility => false,
            _ => true
        };
    }
}
