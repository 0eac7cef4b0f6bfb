/*
 * Keeps the number of attacks that a unit has received in a component on the unit, apart from
 * those it has given.
 */
namespace Tyrmoria.Battle;

public sealed class AttackReceivedTriggerSystem(Contexts contexts)
    : AttackCountTriggerSystem<AbilityActivationAttacksReceivedData>(contexts, AbilityTriggerMatcher.AttackReceived)
{
    protected override int GetCount(UnitEntity unit) => unit.hasTriggerAttacksReceivedState ? unit.triggerAttacksReceivedState.Amount : 0;
    protected override void SetCount(UnitEntity unit, int amount) => unit.ReplaceTriggerAttacksReceivedState(amount);

    /// <summary>
    /// With a required amount of 1 this runs before SetCount ever has.
    /// </summary>
    protected override void EndCount(UnitEntity unit)
    {
        if (unit.hasTriggerAttacksReceivedState) unit.RemoveTriggerAttacksReceivedState();
    }
}
