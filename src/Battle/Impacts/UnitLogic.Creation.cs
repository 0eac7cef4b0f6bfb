/*
 * Gives the collider radius for a size class and returns a risen corpse to the fight.
 */
namespace Tyrmoria.Battle;

public static partial class UnitLogic
{
    public static float CalculateColliderRadius(UnitRadius radius) => radius switch
    {
        UnitRadius.Big => 1.13f,
        UnitRadius.Boss => 1.5f,
        UnitRadius.BigBoss => 2,
        _ => 1
    };

    /// <summary>Called when a corpse has risen: it fights again, with its abilities reset.</summary>
    public static void OnResurrect(Contexts contexts, UnitEntity unit)
    {
        // Cleared so that the unit can be resurrected again after another death.
        unit.isResurrecting = false;
        unit.isActive = true;
        unit.isAttackFindTarget = true;
        unit.ReplaceAnimation(UnitAnimationName.Idle);
        if (contexts.gameState.hasStatistics) contexts.gameState.statistics.Value?.LogReturned(unit);
        if (!unit.hasAbilities) return;
        foreach (int id in unit.abilities.List)
        {
            if (contexts.ability.GetEntityWithId(id) is not { } ability) continue;
            // ImpactGiveAbilityLogic.TryUpdateDuration passes over deactivated abilities, so this
            // also lets a given ability be renewed again. Cooldown and cast state are cleared
            // before PrepareAbility runs.
            ability.isDeactivated = false;
            if (ability.hasCooldown) ability.RemoveCooldown();
            AbilityLogic.ClearCastState(contexts, ability);
            AbilityLogic.PrepareAbility(ability);
        }
    }
}
