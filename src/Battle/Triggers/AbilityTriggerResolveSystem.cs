namespace Tyrmoria.Battle;

/// <summary>Puts the abilities that a trigger fires into their unit's queue, if they may fire now.</summary>
public sealed class AbilityTriggerResolveSystem(Contexts contexts)
    : ReactiveSystem<AbilityTriggerEntity>(contexts.abilityTrigger.CreateCollector(AbilityTriggerMatcher.ResolvedAbilities))
{
    protected override bool Filter(AbilityTriggerEntity trigger) => trigger is { hasResolvedAbilities: true, isDestroyed: false };

    protected override void Execute(List<AbilityTriggerEntity> triggers)
    {
        foreach (AbilityTriggerEntity trigger in triggers)
        {
            List<int> abilities = trigger.resolvedAbilities.List;
            UnitEntity? unit = trigger.hasTargetUnit ? contexts.unit.GetEntityWithId(trigger.targetUnit.Id) : null;
            if (unit.IsAlive())
                foreach (int id in abilities)
                    if (contexts.ability.GetEntityWithId(id) is { } ability && CanTriggerAbility(unit, ability, trigger))
                        TriggerAbility(unit, ability, trigger);

            contexts.meta.listPool.value.Integers.Release(abilities);
            trigger.RemoveResolvedAbilities();
            trigger.isDestroyed = true;
        }
    }

    void TriggerAbility(UnitEntity unit, AbilityEntity ability, AbilityTriggerEntity trigger)
    {
        ability.AddAbilityState(AbilityState.Triggered);
        if (trigger.hasTriggeredUnit) ability.ReplaceTriggeredUnit(trigger.triggeredUnit.Id);
        if (unit.hasAttackTarget) ability.ReplaceCurrentTarget(unit.attackTarget.UnitId);
        UnitLogic.PushTriggeredAbility(contexts, unit, ability);
    }

    bool CanTriggerAbility(UnitEntity unit, AbilityEntity ability, AbilityTriggerEntity trigger)
    {
        if (ability is not { hasAbilityState: false, hasCooldown: false, isDeactivated: false, isDestroyed: false, isCompleted: false }) return false;

        AbilityActivationType activation = ability.ActivationType();
        if (activation == AbilityActivationType.Passive) return true;

        // The player's ultimates wait until they are pressed, unless the battle is on Auto.
        bool isUltimate = ability.abilityInfo.Data.IsUltimate();
        if (isUltimate && unit.isSidePlayer && !contexts.gameState.isAutoBattle && !trigger.isManual) return false;

        // An interval ability may queue up at once and waits there for mana or for the end of a stun.
        if (activation == AbilityActivationType.Interval) return true;
        return (!isUltimate || unit.HasManaForUltimate()) && unit.CanCastAbilities();
    }
}
