/*
 * Raises health for each heal request, up to the unit's maximum, and consumes the request even
 * when it has no effect. Only the health really gained reaches the statistics and the floating
 * text.
 */
namespace Tyrmoria.Battle;

public sealed class HealSystem(Contexts contexts) : ReactiveSystem<GameEntity>(contexts.game.CreateCollector(GameMatcher.Heal))
{
    protected override bool Filter(GameEntity message) => message is { hasHeal: true, hasSourceUnit: true, hasTargetUnit: true, isDestroyed: false };

    protected override void Execute(List<GameEntity> messages)
    {
        foreach (GameEntity message in messages)
        {
            message.isDestroyed = true;
            if (!(message.heal.Value > 0) || contexts.unit.GetEntityWithId(message.targetUnit.Id) is not { isKilled: false } target) continue;
            if (target.HasInvulnerabilityFrom(AbilityImpactType.Heal)) continue;
            // With 90 of 100 health, a heal of 25 gives 10; at full health it gives 0 and is
            // dropped.
            float heal = Math.Min(target.maxHealth.Value - target.health.Value, message.heal.Value);
            if (!(heal > 0)) continue;
            contexts.gameState.statistics.Value?.LogHealApply(contexts.unit.GetEntityWithId(message.sourceUnit.Id), heal);
            target.ReplaceHealth(target.health.Value + heal);
            contexts.fx.CreateText(TextType.Heal, heal, target.id.Value);
        }
    }
}
