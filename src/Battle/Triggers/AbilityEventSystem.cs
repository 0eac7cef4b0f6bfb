namespace Tyrmoria.Battle;

/// <summary>
/// Decides which abilities of the listening unit an event fires. Whether they are
/// ready is checked only later: an ability that is refused then has lost its charge.
/// </summary>
public abstract class AbilityEventSystem<TActivation>(Contexts contexts, Matcher<AbilityTriggerEntity> theEvent)
    : ReactiveSystem<AbilityTriggerEntity>(contexts.abilityTrigger.CreateCollector(theEvent)) where TActivation : class, IAbilityActivationData
{
    protected Contexts Contexts { get; } = contexts;

    /// <summary>The rule of the activation, called once for each ability that has it.</summary>
    protected abstract bool Fires(TActivation activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger);

    protected bool Chance(AbilityFloats chance, AbilityEntity ability) =>
        Contexts.meta.services.value.Random.Chance(chance.Value(ability.abilityInfo.Level));

    protected sealed override bool Filter(AbilityTriggerEntity trigger) =>
        trigger is { isDestroyed: false, hasTargetUnit: true, hasTriggeredUnit: true };

    protected sealed override void Execute(List<AbilityTriggerEntity> triggers)
    {
        foreach (AbilityTriggerEntity trigger in triggers)
        {
            if (Contexts.unit.GetEntityWithId(trigger.targetUnit.Id) is { isKilled: false, hasAbilities: true } unit)
                foreach (int id in unit.abilities.List)
                    if (Contexts.ability.GetEntityWithId(id) is { } ability && ability.abilityInfo.Data.Activation is TActivation activation
                        && Fires(activation, ability, unit, trigger))
                        trigger.PushResolvedAbility(Contexts.meta, id);
            if (!trigger.hasResolvedAbilities) trigger.isDestroyed = true;
        }
    }
}
