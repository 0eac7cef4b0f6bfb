/*
 * Reacts to the AutoBattle flag being added or removed and goes through the player's live units.
 * With the flag on, a unit's ultimate is sent through AbilityTriggerLogic to the resolve system.
 * With it off, an ultimate at the head of the unit's queue loses its place there.
 */
namespace Tyrmoria.Battle;

/// <summary>
/// When the player hands the ultimates over to auto battle, ready ones fire; when the player takes them back, those that
/// are still waiting to be cast are taken back too.
/// </summary>
public sealed class AutoBattleSystem(Contexts contexts)
    : ReactiveSystem<GameStateEntity>(contexts.gameState.CreateCollector(GameStateMatcher.AutoBattle.AddedOrRemoved()))
{
    protected override bool Filter(GameStateEntity entity) => true;

    protected override void Execute(List<GameStateEntity> entities)
    {
        ListPool<UnitEntity> pool = contexts.meta.listPool.value.Units;
        List<UnitEntity> units = contexts.meta.groups.value.PlayerLiveUnits.GetEntities(pool.Claim());
        foreach (UnitEntity unit in units)
        {
            if (contexts.gameState.isAutoBattle) FireUltimate(unit);
            else TakeBackUltimate(unit);
        }
        pool.Release(units);
    }

    void FireUltimate(UnitEntity unit)
    {
        if (!unit.hasAbilities) return;
        foreach (int id in unit.abilities.List)
        {
            if (contexts.ability.GetEntityWithId(id) is not { } ability || !ability.abilityInfo.Data.IsUltimate()) continue;
            // Whether mana suffices is not asked here, since an interval ability may wait for it
            // in the queue.
            if (ability is { hasAbilityState: false, hasCooldown: false, isDestroyed: false, isDeactivated: false })
                AbilityTriggerLogic.TriggerInterval(contexts, ability);
            // The search ends at the first ultimate, ready or not.
            return;
        }
    }

    void TakeBackUltimate(UnitEntity unit)
    {
        if (!unit.hasTriggeredAbilities || !unit.hasAbilities) return;
        // Index 0 relies on the list having an entry whenever the component is present.
        if (contexts.ability.GetEntityWithId(unit.triggeredAbilities.List[0]) is not { isDeactivated: false, isDestroyed: false } ability) return;
        if (!ability.abilityInfo.Data.IsUltimate()) return;
        // CanTriggerAbility refuses an ability that still has a state, so leaving the queue is not
        // enough.
        AbilityLogic.ClearCastState(contexts, ability);
        UnitLogic.RemoveFromTriggeredAbilities(contexts, unit, ability.id.Value);
    }
}
