/*
 * Fires abilities when a unit on the field becomes a corpse, if its type and its affiliation with
 * the listener fit.
 */
namespace Tyrmoria.Battle;

public sealed class ChanceOnUnitBecomeCorpseSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationChanceOnUnitBecomeCorpseData>(contexts, AbilityTriggerMatcher.ChanceOnUnitBecomeCorpse)
{
    /// <summary>
    /// The trigger holds only an id, so nothing fires if that unit can no longer be found.
    /// </summary>
    protected override bool Fires(
        AbilityActivationChanceOnUnitBecomeCorpseData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger) =>
        Chance(activation.m_Chance, ability)
        && Contexts.unit.GetEntityWithId(trigger.chanceOnUnitBecomeCorpse.UnitId) is { } corpse
        && AbilityEffectLogic.CheckSubjectType(activation.m_UnitType, corpse)
        && AbilityEffectLogic.CheckAffiliation(activation.m_Affiliation, corpse, unit);
}
