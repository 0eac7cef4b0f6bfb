/*
 * Carries out an attack in two steps. At the hit time, ResolveHit strikes the target directly
 * through Land or sends off a projectile that carries the rolled damage. At the end,
 * ResolveComplete asks the unit to decide again, which UnitChangeStateSystem does. Both ignore an
 * action that is no longer the unit's current one.
 */
namespace Tyrmoria.Battle;

/// <summary>The moment in which a blow lands or a shot goes off, and the end of the attack.</summary>
public static class AttackActionLogic
{
    public static void ResolveHit(Contexts contexts, ActionEntity action)
    {
        // A killed attacker, a lost target or a newer action cancels the blow, even if the swing
        // had begun.
        if (contexts.unit.GetEntityWithId(action.unit.Id) is not { isKilled: false, hasAttackTarget: true } unit || !unit.HasActionId(action.id.Value)) return;
        if (contexts.unit.GetEntityWithId(unit.attackTarget.UnitId) is not { } target) return;
        // AttackResolveSystem set isRangedMelee when the attack began, so a ranged unit that
        // started close by strikes even if the target has moved off since.
        if (unit.isRanged && !unit.isRangedMelee) DoRangeAttack(contexts, unit, target);
        else DoMeleeAttack(contexts, unit, target);
    }

    public static void ResolveComplete(Contexts contexts, ActionEntity action)
    {
        if (contexts.unit.GetEntityWithId(action.unit.Id) is { isKilled: false } unit && unit.HasActionId(action.id.Value)) unit.isChangeState = true;
    }

    public static void DoMeleeAttack(Contexts contexts, UnitEntity unit, UnitEntity target)
    {
        (float damage, bool isCritical) = RollDamage(contexts, unit);
        SoundLogic.Play(contexts, isCritical ? BattleConstants.SoundCrit : unit.unitInfo.Data.AttackMeleeSound, unit);
        Land(contexts, unit, target, AttackType.Melee, damage, isCritical);
    }

    public static void DoRangeAttack(Contexts contexts, UnitEntity unit, UnitEntity target)
    {
        // Without a projectile the shot is dropped before any damage is rolled or sound played.
        if (ProjectileLogic.CreateProjectile(contexts, unit.unitInfo.Data.ProjectileId, unit, target) is not { } projectile) return;
        (float damage, bool isCritical) = RollDamage(contexts, unit);
        // The damage is fixed at launch: a later change of the unit's attack doesn't alter a shot
        // in flight.
        projectile.AddDamage(damage, isCritical, DamageSource.Attack);
        SoundLogic.Play(contexts, isCritical ? BattleConstants.SoundCrit : unit.unitInfo.Data.AttackRangeSound, unit);
    }

    /// <summary>Applies an attack that has reached its target: its damage, and the triggers of all abilities that react to it.</summary>
    public static void Land(Contexts contexts, UnitEntity unit, UnitEntity target, AttackType type, float damage, bool isCritical)
    {
        AbilityTriggerLogic.TriggerAttackGiven(contexts, unit, target);
        AbilityTriggerLogic.TriggerChanceOnAttack(contexts, unit, target, type, isCritical);
        // The attacker's triggers above run even for a dead target. Damage, effects and the
        // target's own reactions need a living one.
        if (!target.IsAlive()) return;

        GameRequests.Damage(contexts, unit.id.Value, target.id.Value, damage, isCritical, DamageSource.Attack);
        // ReceiveMeleeAttackSystem reads this and may turn the target against its attacker. Shots
        // don't set it.
        if (type == AttackType.Melee) target.ReplaceReceivedMeleeAttack(unit.id.Value);
        FxLogic.PlaySimpleFx(contexts, target, type == AttackType.Melee ? unit.unitInfo.Data.MeleeHitFxId : unit.unitInfo.Data.RangeHitFxId, false);
        AbilityTriggerLogic.TriggerReceivingAttack(contexts, target, unit, type, isCritical);
        AbilityTriggerLogic.TriggerAttackReceived(contexts, unit, target);
        ImpactCounterAttackLogic.TryCounterAttack(contexts, target, unit);
    }

    /// <summary>
    /// The factor for ranged units comes first, so the critical part is worked out from the reduced
    /// or raised damage and then added to it. A scaled damage of 100 with a critical value of 50
    /// gives 150 and true; with a value of 0 it stays 100 and false.
    /// </summary>
    static (float Damage, bool IsCritical) RollDamage(Contexts contexts, UnitEntity unit)
    {
        float damage = unit.attackDamage.Value;
        if (unit.isRanged) damage *= unit.isRangedMelee ? BattleConstants.RangedMeleeAttackFactor : BattleConstants.RangedAttackFactor;
        float critical = UnitLogic.CalculateCritValue(contexts.meta, unit, damage);
        return critical > 0 ? (damage + critical, true) : (damage, false);
    }
}
