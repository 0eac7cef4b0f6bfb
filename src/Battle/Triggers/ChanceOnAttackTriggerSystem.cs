/*
 * Fires abilities on the unit's own attacks, by chance and by kind of attack.
 */
namespace Tyrmoria.Battle;

public sealed class ChanceOnAttackTriggerSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationChanceOnAttackData>(contexts, AbilityTriggerMatcher.ChanceOnAttack)
{
    /// <summary>
    /// The roll comes first, so moving it behind the other checks would change how often Chance is
    /// called.
    /// </summary>
    protected override bool Fires(AbilityActivationChanceOnAttackData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger) =>
        Chance(activation.m_Chance, ability)
        && AttackRules.Fits(activation.m_AttackType, trigger.chanceOnAttack.AttackType)
        && AttackRules.Fits(activation.m_AttackEvent, trigger.chanceOnAttack.Critical);
}
