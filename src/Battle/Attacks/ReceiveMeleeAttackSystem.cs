namespace Tyrmoria.Battle;

/// <summary>Lets a unit turn on whoever strikes it, unless it is busy striking or casting itself.</summary>
public sealed class ReceiveMeleeAttackSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.ReceivedMeleeAttack))
{
    protected override bool Filter(UnitEntity unit) => unit.hasReceivedMeleeAttack && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            int attackerId = unit.receivedMeleeAttack.FromUnitId;
            unit.RemoveReceivedMeleeAttack();
            if (contexts.unit.GetEntityWithId(attackerId) is { isKilled: false } && CanReply(unit)) unit.ReplaceAttackTarget(attackerId);
        }
    }

    bool CanReply(UnitEntity unit)
    {
        if (!UnitLogic.CanChooseTarget(unit)) return false;
        if (!unit.hasAction || contexts.action.GetEntityWithId(unit.action.Id) is not { hasActionType: true } action) return true;
        return action.actionType.Value switch
        {
            ActionType.UnitAttack => unit is { isRanged: true, isRangedMelee: false },
            ActionType.UnitCastAbility => false,
            _ => true
        };
    }
}
