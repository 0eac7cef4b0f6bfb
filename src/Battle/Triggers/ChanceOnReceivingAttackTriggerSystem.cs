/*
 * Fires abilities when the unit is attacked, by chance, attack type and critical flag. The
 * listener is the unit that was struck, and the attacker becomes the triggered unit.
 */
namespace Tyrmoria.Battle;

public sealed class ChanceOnReceivingAttackTriggerSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationChanceOnReceivingAttackData>(contexts, AbilityTriggerMatcher.ChanceOnReceivingAttack)
{
    protected override bool Fires(
        AbilityActivationChanceOnReceivingAttackData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger) =>
        Chance(activation.m_Chance, ability)
        && AttackRules.Fits(activation.m_AttackType, trigger.chanceOnReceivingAttack.AttackType)
        && AttackRules.Fits(activation.m_AttackEvent, trigger.chanceOnReceivingAttack.Critical);
}
