/*
 * Keeps the number of attacks that a unit has given in a component on the unit; a missing
 * component means zero.
 */
namespace Tyrmoria.Battle;

public sealed class AttackGivenTriggerSystem(Contexts contexts)
    : AttackCountTriggerSystem<AbilityActivationAttacksGivenData>(contexts, AbilityTriggerMatcher.AttackGiven)
{
    protected override int GetCount(UnitEntity unit) => unit.hasTriggerAttacksGivenState ? unit.triggerAttacksGivenState.Amount : 0;
    protected override void SetCount(UnitEntity unit, int amount) => unit.ReplaceTriggerAttacksGivenState(amount);

    protected override void EndCount(UnitEntity unit)
    {
        // When the first attack is already enough, the component was never added.
        if (unit.hasTriggerAttacksGivenState) unit.RemoveTriggerAttacksGivenState();
    }
}
