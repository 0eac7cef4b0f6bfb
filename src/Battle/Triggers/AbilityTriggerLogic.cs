/*
 * Creates AbilityTriggerEntity objects by one of three routes, and FinalizeTrigger completes them.
 * Events of a single unit carry an event component, from which an AbilityEventSystem picks the
 * abilities to fire. Deaths, corpses and casts go through TriggerListeners, which walks a group of
 * listening abilities. Interval, passive and manual firing goes through Fire, which names the
 * ability itself, so that such a trigger goes straight to AbilityTriggerResolveSystem.
 */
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
        // The first unit is the listener, whose abilities are searched; the second is the other
        // party, which a fired ability remembers as its triggered unit.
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
        // The listener here is the unit that was struck, so the two units go in the reverse order
        // of TriggerAttackGiven.
        FinalizeTrigger(trigger, to, from);
    }

    public static void TriggerHpChange(Contexts contexts, UnitEntity unit)
    {
        if (!UnitLogic.HasAbilityTrigger(contexts, unit, AbilityActivationType.PercentHp)) return;
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.isHpChanged = true;
        // The unit takes both roles because the filter of AbilityEventSystem drops a trigger that
        // has no triggered unit.
        FinalizeTrigger(trigger, unit, unit);
    }

    public static void TriggerUnitDeath(Contexts contexts, UnitEntity unit) =>
        TriggerListeners(contexts, contexts.meta.groups.value.TriggerActivationUnitDeath,
            unit, unit.id.Value, static (trigger, id) => trigger.AddChanceOnUnitDeath(id));

    public static void TriggerUnitCorpse(Contexts contexts, UnitEntity unit) =>
        TriggerListeners(contexts, contexts.meta.groups.value.TriggerActivationUnitCorpse, unit,
            unit.id.Value, static (trigger, id) => trigger.AddChanceOnUnitBecomeCorpse(id));

    public static void TriggerUnitCast(Contexts contexts, AbilityEntity targetAbility)
    {
        // A passive ability going off does not count as a cast, so cast listeners don't react to
        // it.
        if (targetAbility.ActivationType() == AbilityActivationType.Passive) return;
        TriggerListeners(contexts, contexts.meta.groups.value.TriggerActivationUnitCast, Owner(contexts, targetAbility), targetAbility.id.Value,
            static (trigger, id) => trigger.AddChanceOnUnitCast(id));
    }

    /// <summary>For events that concern abilities anywhere on the field. Each ability that listens and isn't in use gets a trigger of its own.</summary>
    static void TriggerListeners(Contexts contexts, Group<AbilityEntity> group, UnitEntity? triggeredUnit, int id, Action<AbilityTriggerEntity, int> addEvent)
    {
        foreach (AbilityEntity listener in group)
        {
            // AbilityTriggerResolveSystem refuses an ability that already has a state, so a
            // trigger for it would be wasted.
            if (listener.hasAbilityState) continue;
            AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
            // The id is handed over as an argument so that the callers' lambdas can be static and
            // capture nothing.
            addEvent(trigger, id);
            FinalizeTrigger(trigger, Owner(contexts, listener), triggeredUnit);
        }
    }

    public static void TriggerInterval(Contexts contexts, AbilityEntity ability)
    {
        // There is no triggered unit, so the resolve system leaves whatever the ability holds from
        // before.
        if (ability.ActivationType() == AbilityActivationType.Interval) Fire(contexts, ability, isManual: false, triggeredUnit: null);
    }

    public static void TriggerPassive(Contexts contexts, AbilityEntity ability)
    {
        // The owner counts as the unit that set the ability off.
        if (ability.ActivationType() == AbilityActivationType.Passive) Fire(contexts, ability, isManual: false, Owner(contexts, ability));
    }

    /// <summary>
    /// The manual flag lets a player's ultimate pass CanTriggerAbility while auto battle is off.
    /// The checks of state and cooldown still apply.
    /// </summary>
    public static void ManualTriggerAbility(Contexts contexts, AbilityEntity ability) => Fire(contexts, ability, isManual: true, triggeredUnit: null);

    /// <summary>
    /// The ability is already chosen, so no Fires rule runs: neither a chance is rolled nor an
    /// attack counted.
    /// </summary>
    static void Fire(Contexts contexts, AbilityEntity ability, bool isManual, UnitEntity? triggeredUnit)
    {
        AbilityTriggerEntity trigger = contexts.abilityTrigger.CreateEntity();
        trigger.isManual = isManual;
        trigger.PushResolvedAbility(contexts.meta, ability.id.Value);
        FinalizeTrigger(trigger, Owner(contexts, ability), triggeredUnit);
    }

    /// <summary>
    /// The entity exists by now, so a trigger whose listener is missing or dead is marked as
    /// destroyed, and the filters of the later systems skip it. The code below the check relies on
    /// IsAlive turning down null.
    /// </summary>
    static void FinalizeTrigger(AbilityTriggerEntity trigger, UnitEntity? target, UnitEntity? triggeredUnit)
    {
        if (!target.IsAlive())
        {
            trigger.isDestroyed = true;
            return;
        }
        trigger.AddTargetUnit(target.id.Value);
        // The resolve system can do without this id, but the event systems cannot.
        if (triggeredUnit is not null) trigger.AddTriggeredUnit(triggeredUnit.id.Value);
    }

    /// <summary>
    /// Gives null when no unit has the owner's id, which FinalizeTrigger accepts for either role.
    /// </summary>
    static UnitEntity? Owner(Contexts contexts, AbilityEntity ability) => contexts.unit.GetEntityWithId(ability.owner.UnitId);
}
