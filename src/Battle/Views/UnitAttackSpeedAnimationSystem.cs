/*
 * Reacts to a new attack speed or clip, looks up the unit's current action and, if that is an
 * attack, passes its time scale to the view controller.
 */
namespace Tyrmoria.Battle;

/// <summary>Plays the clip of an attack so fast that it takes as long as the attack.</summary>
public sealed class UnitAttackSpeedAnimationSystem(Contexts contexts)
    : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.AttackSpeed, UnitMatcher.Animation))
{
    protected override bool Filter(UnitEntity unit) =>
        unit is { hasUnitViewController: true, hasAttackSpeed: true, hasAnimation: true } && FindAttack(unit) is not null;

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
            if (FindAttack(unit) is { } attack)
                unit.unitViewController.Value.SetAnimationTimeScale(attack.hasTimeScale ? attack.timeScale.Value : 1);
    }

    /// <summary>
    /// Gives null if the unit has no action, if its id leads to none, or if it isn't an attack.
    /// </summary>
    ActionEntity? FindAttack(UnitEntity unit) =>
        unit.hasAction && contexts.action.GetEntityWithId(unit.action.Id) is { hasActionType: true, actionType.Value: ActionType.UnitAttack } action
            ? action
            : null;
}
