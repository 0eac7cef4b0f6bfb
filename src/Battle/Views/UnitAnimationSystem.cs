/*
 * Plays the clip that a unit's animation component names, each time the component is set and the
 * unit has a view controller. The death and victory clips also start the sound that the unit's own
 * data gives for them.
 */
namespace Tyrmoria.Battle;

public sealed class UnitAnimationSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.Animation))
{
    protected override bool Filter(UnitEntity unit) => unit is { hasAnimation: true, hasUnitViewController: true };

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            string name = unit.animation.Name;
            unit.unitViewController.Value.PlayAnimation(name);
            if (name == UnitAnimationName.Death) SoundLogic.Play(contexts, unit.unitInfo.Data.DeathSound, unit);
            else if (name == UnitAnimationName.Victory) SoundLogic.Play(contexts, unit.unitInfo.Data.VictorySound, unit);
        }
    }
}
