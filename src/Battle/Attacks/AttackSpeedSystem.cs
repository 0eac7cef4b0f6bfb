/*
 * Recalculates the time scale of a running attack when the unit's attack speed changes; the time
 * already passed stays, so just the rest runs faster or slower.
 */
namespace Tyrmoria.Battle;

/// <summary>Applies a changed attack speed to an attack that is already running.</summary>
public sealed class AttackSpeedSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.AttackSpeed))
{
    protected override bool Filter(UnitEntity unit) => unit.hasAttackSpeed && unit.hasAction;

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            // ActionUpdateSystem removes the duration of a finished action, and without it there
            // is no scale to calculate.
            if (contexts.action.GetEntityWithId(unit.action.Id) is not { hasActionType: true, hasDuration: true } action) continue;
            if (action.actionType.Value == ActionType.UnitAttack)
                action.ReplaceTimeScale(UnitLogic.CalculateAttackTimeScale(action.duration.Value, unit.attackSpeed.Value));
        }
    }
}
