/*
 * Fires abilities when the unit takes damage, if the roll succeeds, the source fits and the damage
 * is high enough for the ability's level.
 */
namespace Tyrmoria.Battle;

public sealed class ChanceOnTakingDamageTriggerSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationChanceOnTakingDmgData>(contexts, AbilityTriggerMatcher.ChanceOnTakingDamage)
{
    /// <summary>
    /// The minimum itself is enough: with 50 required, 50 fires and 49 does not.
    /// </summary>
    protected override bool Fires(AbilityActivationChanceOnTakingDmgData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger) =>
        Chance(activation.m_Chance, ability)
        && Fits(activation.m_Source, trigger.chanceOnTakingDamage.DamageSource)
        && trigger.chanceOnTakingDamage.Damage >= activation.m_MinDmg.Value(ability.abilityInfo.Level);

    /// <summary>
    /// Damage from another source fits only Any.
    /// </summary>
    static bool Fits(AbilityActivationDmgSource wanted, DamageSource source) => wanted switch
    {
        AbilityActivationDmgSource.Any => true,
        AbilityActivationDmgSource.Attack => source == DamageSource.Attack,
        AbilityActivationDmgSource.Ability => source == DamageSource.Ability,
        _ => false
    };
}
