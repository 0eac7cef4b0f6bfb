namespace Tyrmoria.Battle;

/// <summary>Fires after so many blows given. All such abilities of a unit share one count.</summary>
public sealed class AttackGivenTriggerSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationAttacksGivenData>(contexts, AbilityTriggerMatcher.AttackGiven)
{
    protected override bool Fires(AbilityActivationAttacksGivenData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger)
    {
        int amount = (unit.hasTriggerAttacksGivenState ? unit.triggerAttacksGivenState.Amount : 0) + 1;
        if (amount < activation.m_AttacksAmount.Value(ability.abilityInfo.Level))
        {
            unit.ReplaceTriggerAttacksGivenState(amount);
            return false;
        }
        if (unit.hasTriggerAttacksGivenState) unit.RemoveTriggerAttacksGivenState();
        return true;
    }
}
