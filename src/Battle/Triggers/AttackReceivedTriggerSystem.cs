namespace Tyrmoria.Battle;

/// <summary>Fires after so many blows received. All such abilities of a unit share one count.</summary>
public sealed class AttackReceivedTriggerSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationAttacksReceivedData>(contexts, AbilityTriggerMatcher.AttackReceived)
{
    protected override bool Fires(AbilityActivationAttacksReceivedData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger)
    {
        int amount = (unit.hasTriggerAttacksReceivedState ? unit.triggerAttacksReceivedState.Amount : 0) + 1;
        if (amount < activation.m_AttacksAmount.Value(ability.abilityInfo.Level))
        {
            unit.ReplaceTriggerAttacksReceivedState(amount);
            return false;
        }
        if (unit.hasTriggerAttacksReceivedState) unit.RemoveTriggerAttacksReceivedState();
        return true;
    }
}
