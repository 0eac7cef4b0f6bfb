namespace Tyrmoria.Battle;

/// <summary>
/// Turns what happens in the battle into triggers. An event of one unit makes a trigger only when that unit has an
/// ability for it, so that ordinary blows cost nothing.
/// </summary>
public static class AbilityTriggerLogic
{
    public static void TriggerChanceOnAttack(Contexts contexts, UnitEntity unit, UnitEntity attackTarget, AttackType attackType, bool isCrit)
    {
        if (!UnitLogic.HasAbilityTrigger(contexts, unit, AbilityActivationType.ChanceOnAttack)) return;
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.AddChanceOnAttack(attackType, isCrit);
        FinalizeTrigger(trigger, unit, attackTarget);
    }

    public static void TriggerReceivingAttack(Contexts contexts, UnitEntity target, UnitEntity from, AttackType attackType, bool isCrit)
    {
        if (!UnitLogic.HasAbilityTrigger(contexts, target, AbilityActivationType.ChanceOnReceivingAttack)) return;
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.AddChanceOnReceivingAttack(attackType, isCrit);
        FinalizeTrigger(trigger, target, from);
    }

    public static void TriggerReceiveDamage(Contexts contexts, UnitEntity target, UnitEntity fromUnit, float damage, DamageSource damageSource)
    {
        if (!UnitLogic.HasAbilityTrigger(contexts, target, AbilityActivationType.ChanceOnTakingDamage)) return;
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.AddChanceOnTakingDamage(damage, damageSource);
        FinalizeTrigger(trigger, target, fromUnit);
    }

    public static void TriggerAttackGiven(Contexts contexts, UnitEntity from, UnitEntity to)
    {
        if (!UnitLogic.HasAbilityTrigger(contexts, from, AbilityActivationType.AttacksGiven)) return;
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.isAttackGiven = true;
        FinalizeTrigger(trigger, from, to);
    }

    public static void TriggerAttackReceived(Contexts contexts, UnitEntity from, UnitEntity to)
    {
        if (!UnitLogic.HasAbilityTrigger(contexts, to, AbilityActivationType.AttacksReceived)) return;
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.isAttackReceived = true;
        FinalizeTrigger(trigger, to, from);
    }

    public static void TriggerHpChange(Contexts contexts, UnitEntity unit)
    {
        if (!UnitLogic.HasAbilityTrigger(contexts, unit, AbilityActivationType.PercentHp)) return;
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.isHpChanged = true;
        FinalizeTrigger(trigger, unit, unit);
    }

    public static void TriggerUnitDeath(Contexts contexts, UnitEntity unit)
    {
        List<AbilityEntity> listeners = Listeners(contexts, contexts.meta.groups.value.TriggerActivationUnitDeath);
        foreach (AbilityEntity listener in listeners)
        {
            AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
            trigger.AddChanceOnUnitDeath(unit.id.Value);
            FinalizeTrigger(trigger, Owner(contexts, listener), unit);
        }
        contexts.meta.listPool.value.Abilities.Release(listeners);
    }

    public static void TriggerUnitCorpse(Contexts contexts, UnitEntity unit)
    {
        List<AbilityEntity> listeners = Listeners(contexts, contexts.meta.groups.value.TriggerActivationUnitCorpse);
        foreach (AbilityEntity listener in listeners)
        {
            AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
            trigger.AddChanceOnUnitBecomeCorpse(unit.id.Value);
            FinalizeTrigger(trigger, Owner(contexts, listener), unit);
        }
        contexts.meta.listPool.value.Abilities.Release(listeners);
    }

    public static void TriggerUnitCast(Contexts contexts, AbilityEntity targetAbility)
    {
        if (targetAbility.ActivationType() == AbilityActivationType.Passive) return;
        UnitEntity? caster = Owner(contexts, targetAbility);
        List<AbilityEntity> listeners = Listeners(contexts, contexts.meta.groups.value.TriggerActivationUnitCast);
        foreach (AbilityEntity listener in listeners)
        {
            AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
            trigger.AddChanceOnUnitCast(targetAbility.id.Value);
            FinalizeTrigger(trigger, Owner(contexts, listener), caster);
        }
        contexts.meta.listPool.value.Abilities.Release(listeners);
    }

    public static void TriggerInterval(Contexts contexts, AbilityEntity ability)
    {
        if (ability.ActivationType() == AbilityActivationType.Interval) Fire(contexts, ability, isManual: false, triggeredUnit: null);
    }

    public static void TriggerPassive(Contexts contexts, AbilityEntity ability)
    {
        if (ability.ActivationType() == AbilityActivationType.Passive) Fire(contexts, ability, isManual: false, Owner(contexts, ability));
    }

    public static void ManualTriggerAbility(Contexts contexts, AbilityEntity ability) => Fire(contexts, ability, isManual: true, triggeredUnit: null);

    static void Fire(Contexts contexts, AbilityEntity ability, bool isManual, UnitEntity? triggeredUnit)
    {
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.isManual = isManual;
        trigger.PushResolvedAbility(contexts.meta, ability.id.Value);
        FinalizeTrigger(trigger, Owner(contexts, ability), triggeredUnit);
    }

    static void FinalizeTrigger(AbilityTriggerEntity trigger, UnitEntity? target, UnitEntity? triggeredUnit)
    {
        if (!target.IsAlive())
        {
            trigger.isDestroyed = true;
            return;
        }
        trigger.AddTargetUnit(target.id.Value);
        if (triggeredUnit is not null) trigger.AddTriggeredUnit(triggeredUnit.id.Value);
    }

    /// <summary>Those of the group that are not in use, in a list from the pool.</summary>
    static List<AbilityEntity> Listeners(Contexts contexts, Group<AbilityEntity> group)
    {
        List<AbilityEntity> listeners = contexts.meta.listPool.value.Abilities.Claim();
        foreach (AbilityEntity ability in group)
            if (!ability.hasAbilityState) listeners.Add(ability);
        return listeners;
    }

    static UnitEntity? Owner(Contexts contexts, AbilityEntity ability) => contexts.unit.GetEntityWithId(ability.owner.UnitId);
}
