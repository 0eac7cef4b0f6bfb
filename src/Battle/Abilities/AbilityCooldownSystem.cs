/*
 * Lowers each running cooldown by the frame's time and fires the ability's triggers when nothing
 * is left. A cooldown of 0, as PrepareAbility sets it, therefore ends in the first pass.
 */
namespace Tyrmoria.Battle;

/// <summary>Counts cooldowns down. Passive and interval abilities fire at their end, the others wait for their event.</summary>
public sealed class AbilityCooldownSystem(Contexts contexts) : IExecuteSystem
{
    readonly Group<AbilityEntity> m_CoolingDown = contexts.ability.GetGroup(AbilityMatcher.Cooldown.NoneOf(AbilityMatcher.Deactivated));
    readonly List<AbilityEntity> _buffer = new(64);

    public void Execute()
    {
        if (m_CoolingDown.Count == 0) return;
        float delta = contexts.gameState.deltaTime.Value;
        // Goes through a copy, since removing a cooldown changes the group.
        foreach (AbilityEntity ability in m_CoolingDown.GetEntities(_buffer))
        {
            float left = ability.cooldown.Value - delta;
            if (left > 0)
            {
                ability.ReplaceCooldown(left);
                continue;
            }
            // Removed before the triggers, because AddCooldown does nothing while a cooldown is
            // present.
            ability.RemoveCooldown();
            if (ability.abilityInfo.Data.IsUltimate() && contexts.unit.GetEntityWithId(ability.owner.UnitId) is { } unit)
                contexts.gameState.statistics.Value?.LogReadyUltimate(contexts, unit);
            AbilityTriggerLogic.TriggerPassive(contexts, ability);
            AbilityTriggerLogic.TriggerInterval(contexts, ability);
        }
    }
}
