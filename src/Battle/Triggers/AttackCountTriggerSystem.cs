namespace Tyrmoria.Battle;

/// <summary>Fires abilities after a number of attacks. All abilities of a unit that count the same attacks share one counter.</summary>
public abstract class AttackCountTriggerSystem<TActivation>(Contexts contexts, Matcher<AbilityTriggerEntity> theEvent)
    : AbilityEventSystem<TActivation>(contexts, theEvent) where TActivation : AbilityActivationAttacksData
{
    protected abstract int GetCount(UnitEntity unit);
    protected abstract void SetCount(UnitEntity unit, int amount);
    protected abstract void EndCount(UnitEntity unit);

    protected sealed override bool Fires(TActivation activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger)
    {
        int amount = GetCount(unit) + 1;
        bool isEnough = amount >= activation.m_AttacksAmount.Value(ability.abilityInfo.Level);
        if (isEnough) EndCount(unit);
        else SetCount(unit, amount);
        return isEnough;
    }
}
