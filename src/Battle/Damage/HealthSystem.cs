/*
 * Reacts to changed health: survivors are passed to the abilities that health triggers, the others
 * are marked as killed, which sets off KillSystem.
 */
namespace Tyrmoria.Battle;

/// <summary>Marks units that have no health left as killed.</summary>
public sealed class HealthSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.Health))
{
    protected override bool Filter(UnitEntity unit) => unit.hasHealth && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            if (unit.health.Value > 0)
            {
                AbilityTriggerLogic.TriggerHpChange(contexts, unit);
                continue;
            }
            // Written straight to the field, so it doesn't count as another change of health.
            unit.health.Value = 0;
            unit.isKilled = true;
            // Stays null without recorded damage or when that unit is gone; then nobody earns the
            // mana.
            UnitEntity? killer = unit.hasLastDamage ? contexts.unit.GetEntityWithId(unit.lastDamage.UnitId) : null;
            contexts.gameState.statistics.Value?.LogFallen(unit, killer);
            if (killer is not null) GameRequests.Mana(contexts, killer, BattleConstants.ManaForKill);
        }
    }
}
