/*
 * Gathers the ids of the abilities that a trigger is to fire in one pooled list, which
 * AbilityTriggerResolveSystem releases after reading it.
 */
namespace Tyrmoria.Battle;

public static class AbilityTriggerEntityExtensions
{
    /// <summary>Adds an ability that is to fire.</summary>
    public static void PushResolvedAbility(this AbilityTriggerEntity trigger, MetaContext meta, int abilityId)
    {
        List<int> abilities = trigger.hasResolvedAbilities ? trigger.resolvedAbilities.List : meta.listPool.value.Integers.Claim();
        abilities.Add(abilityId);
        trigger.ReplaceResolvedAbilities(abilities);
    }
}
