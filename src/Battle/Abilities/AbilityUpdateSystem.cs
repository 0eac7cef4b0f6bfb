/*
 * Adds the delta time to each unfinished ability that has both a time and a duration, and on
 * reaching the duration marks it completed and hands it to AbilityLogic.
 */
namespace Tyrmoria.Battle;

/// <summary>Counts the time of abilities that impacts gave, and removes these abilities when it is over.</summary>
public sealed class AbilityUpdateSystem(Contexts contexts) : IExecuteSystem
{
    readonly Group<AbilityEntity> m_Temporary = contexts.ability.GetGroup(AbilityMatcher.AllOf(AbilityMatcher.Time, AbilityMatcher.Duration)
        .NoneOf(AbilityMatcher.Destroyed, AbilityMatcher.Deactivated, AbilityMatcher.Completed));
    readonly List<AbilityEntity> _buffer = new(64);

    public void Execute()
    {
        if (m_Temporary.Count == 0) return;
        float delta = contexts.gameState.deltaTime.Value;
        // The loop runs over the filled buffer, because removing components below takes abilities
        // out of the group.
        foreach (AbilityEntity ability in m_Temporary.GetEntities(_buffer))
        {
            ability.ReplaceTime(ability.time.Value + delta);
            if (ability.time.Value < ability.duration.Value) continue;
            // Both timers go before the ability is handed on, so nothing can count it again.
            ability.RemoveTime();
            ability.RemoveDuration();
            ability.isCompleted = true;
            AbilityLogic.TryDestroyTempAbility(contexts, ability);
        }
    }
}
