namespace Tyrmoria.Battle;

/// <summary>Fills up the mana for a unit's ultimate.</summary>
public sealed class ManaSystem(Contexts contexts) : ReactiveSystem<GameEntity>(contexts.game.CreateCollector(GameMatcher.Mana))
{
    protected override bool Filter(GameEntity message) => message is { hasMana: true, hasTargetUnit: true, isDestroyed: false };

    protected override void Execute(List<GameEntity> messages)
    {
        foreach (GameEntity message in messages)
        {
            message.isDestroyed = true;
            if (contexts.unit.GetEntityWithId(message.targetUnit.Id) is not { } unit || !unit.IsAlive() || unit.mana.Value == BattleConstants.MaxMana) continue;
            int mana = Math.Min(unit.mana.Value + message.mana.Value * GetFactor(unit), BattleConstants.MaxMana);
            unit.ReplaceMana(mana);
            if (mana < BattleConstants.MaxMana) continue;
            contexts.gameState.statistics.Value?.LogReadyUltimate(contexts, unit);

            // An ultimate that was pressed too early may have waited for this mana.
            if (unit.hasTriggeredAbilities) unit.ReplaceTriggeredAbilities(unit.triggeredAbilities.List);
            if (contexts.gameState.isTutorial) contexts.meta.services.value.Game.TutorialNotify(TutorialEvent.UnitFullMana);
        }
    }

    /// <summary>Mana buffs count in whole multiples, rounded up: even the smallest one doubles the gain.</summary>
    int GetFactor(UnitEntity unit)
    {
        if (unit.GetImpactsOfType(AbilityImpactType.Buff) is not { } impacts) return 1;
        float factor = 1;
        foreach (int id in impacts)
            if (contexts.abilityImpact.GetEntityWithId(id) is { hasAttributeBonus: true } impact && impact.attributeBonus.Attribute == AttributeType.Mana)
                factor *= 1 + impact.attributeBonus.Bonus;
        return (int)MathF.Ceiling(factor);
    }
}
