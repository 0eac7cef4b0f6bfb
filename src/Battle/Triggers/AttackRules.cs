/*
 * Compares the attack type and the critical flag of an event with what an ability's data asks for;
 * a wanted value without a case fits nothing.
 */
namespace Tyrmoria.Battle;

/// <summary>Which attacks an ability reacts to.</summary>
static class AttackRules
{
    public static bool Fits(AbilityActivationAttackType wanted, AttackType attack) => wanted switch
    {
        AbilityActivationAttackType.Any => true,
        AbilityActivationAttackType.Melee => attack == AttackType.Melee,
        AbilityActivationAttackType.Range => attack == AttackType.Range,
        _ => false
    };

    /// <summary>
    /// Hit takes critical blows as well, Crit takes nothing else.
    /// </summary>
    public static bool Fits(AbilityActivationAttackEventType wanted, bool isCritical) => wanted switch
    {
        AbilityActivationAttackEventType.Hit => true,
        AbilityActivationAttackEventType.Crit => isCritical,
        _ => false
    };
}
