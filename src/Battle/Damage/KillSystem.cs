/*
 * Reacts to the killed mark that HealthSystem sets. It withdraws the unit's taunts, logs an unused
 * ultimate and resets the unit, then either starts the death action with its animation or removes
 * the unit from the battle.
 */
namespace Tyrmoria.Battle;

/// <summary>Starts the death of killed units, and ends the taunts with which they had provoked others.</summary>
public sealed class KillSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.Killed))
{
    protected override bool Filter(UnitEntity unit) => unit.isKilled && !unit.isDestroyed;

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            RemoveTaunts(unit.id.Value);
            contexts.gameState.statistics.Value?.LogUnusedUltimate(contexts, unit);
            UnitResetLogic.ResetOnKill(contexts, unit);
            // Without a death clip there is no fall to wait for, so the unit is deactivated and
            // marked for destruction at once.
            if (unit.animationsData.Clips.TryGetValue(UnitAnimationName.Death, out AnimationClipData clip))
            {
                UnitLogic.StartAction(contexts, unit, ActionType.UnitDeath, clip.Duration);
                unit.ReplaceAnimation(UnitAnimationName.Death);
                AbilityTriggerLogic.TriggerUnitDeath(contexts, unit);
            }
            else
            {
                unit.isDestroyed = true;
                unit.isActive = false;
            }
        }
    }

    void RemoveTaunts(int unitId)
    {
        Group<AbilityImpactEntity> taunts = contexts.meta.groups.value.ImpactTaunt;
        if (taunts.Count == 0) return;
        ListPool<AbilityImpactEntity> pool = contexts.meta.listPool.value.Impacts;
        // Fills a list borrowed from the pool, which has to be released afterwards to be used
        // again.
        List<AbilityImpactEntity> impacts = taunts.GetEntities(pool.Claim());
        foreach (AbilityImpactEntity impact in impacts)
            if (impact.taunt.UnitId == unitId) impact.isDestroyed = true;
        pool.Release(impacts);
    }
}
