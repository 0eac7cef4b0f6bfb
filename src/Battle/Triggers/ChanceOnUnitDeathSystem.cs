/*
 * Fires abilities when a unit dies, if the roll succeeds and the dead unit, looked up by the id in
 * the trigger, has the wanted type and affiliation.
 */
namespace Tyrmoria.Battle;

public sealed class ChanceOnUnitDeathSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationChanceOnUnitDeathData>(contexts, AbilityTriggerMatcher.ChanceOnUnitDeath)
{
    protected override bool Fires(AbilityActivationChanceOnUnitDeathData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger) =>
        Chance(activation.m_Chance, ability)
        && Contexts.unit.GetEntityWithId(trigger.chanceOnUnitDeath.UnitId) is { } dead
        && AbilityEffectLogic.CheckSubjectType(activation.m_UnitType, dead)
        && AbilityEffectLogic.CheckAffiliation(activation.m_Affiliation, dead, unit);
}
