/*
 * Fires abilities when a unit casts, judged by the kind of ability cast and by who cast it. The
 * trigger carries only the id of the ability, and the caster is found through its owner.
 */
namespace Tyrmoria.Battle;

/// <summary>A unit's own casts count as those of an ally.</summary>
public sealed class ChanceOnUnitCastTriggerSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationChanceOnUnitCastData>(contexts, AbilityTriggerMatcher.ChanceOnUnitCast)
{
    /// <summary>
    /// The lookups must precede the checks that use them; if the ability or its caster is gone,
    /// nothing fires.
    /// </summary>
    protected override bool Fires(AbilityActivationChanceOnUnitCastData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger) =>
        Chance(activation.m_Chance, ability)
        && Contexts.ability.GetEntityWithId(trigger.chanceOnUnitCast.AbilityId) is { } cast
        && Fits(activation.m_AbilityTargetType, cast.abilityInfo.Data.AbilityType)
        && Contexts.unit.GetEntityWithId(cast.owner.UnitId) is { } caster
        && AbilityEffectLogic.CheckAffiliation(activation.m_Affiliation, unit, caster)
        && AbilityEffectLogic.CheckSubjectType(activation.m_UnitType, caster);

    /// <summary>
    /// An ability type without a case here fits only Any.
    /// </summary>
    static bool Fits(AbilityTargetType wanted, AbilityType type) => wanted switch
    {
        AbilityTargetType.Any => true,
        AbilityTargetType.Cast0 => type == AbilityType.Cast0,
        AbilityTargetType.Cast1 => type == AbilityType.Cast1,
        AbilityTargetType.CastUltimate => type == AbilityType.Ultimate,
        _ => false
    };
}
