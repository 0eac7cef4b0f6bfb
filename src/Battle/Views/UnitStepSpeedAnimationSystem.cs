/*
 * Sets the time scale of a walking unit's clip when its clip or move speed changes.
 */
namespace Tyrmoria.Battle;

/// <summary>Adapts the walking clip to the speed of the unit, so that its feet don't slide.</summary>
public sealed class UnitStepSpeedAnimationSystem(Contexts contexts)
    : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.Animation, UnitMatcher.MoveSpeed))
{
    /// <summary>
    /// A unit slowed to speed 0 still plays the clip at this scale.
    /// </summary>
    const float Slowest = 0.25f;

    protected override bool Filter(UnitEntity unit) =>
        unit is { hasUnitViewController: true, hasMoveSpeed: true, hasStepSpeed: true, hasAnimation: true, animation.Name: UnitAnimationName.Walking };

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            // A step speed of 2 at scale 1.5 gives 3, so a move speed of 1.5 plays at 0.5.
            float step = unit.stepSpeed.Value * (unit.hasScale ? unit.scale.Value : 1);
            if (step > 0) unit.unitViewController.Value.SetAnimationTimeScale(Math.Max(unit.GetMoveSpeed() / step, Slowest));
        }
    }
}
