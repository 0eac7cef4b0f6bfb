namespace Tyrmoria.Battle;

public sealed class AbilityTriggerDestroySystem(Contexts contexts)
    : DestroyedSystem<AbilityTriggerEntity>(contexts, contexts.abilityTrigger, AbilityTriggerMatcher.Destroyed)
{
    protected override void Release(AbilityTriggerEntity trigger)
    {
        if (trigger.hasResolvedAbilities) Contexts.meta.listPool.value.Integers.Release(trigger.resolvedAbilities.List);
    }
}
