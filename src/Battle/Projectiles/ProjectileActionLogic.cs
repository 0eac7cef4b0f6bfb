/*
 * Carries out the two moments of a projectile's action: the hit applies the carried ability or
 * lands a ranged attack, and the completion marks the projectile as destroyed. Both find the
 * projectile by its id and do nothing if it is gone.
 */
namespace Tyrmoria.Battle;

public static class ProjectileActionLogic
{
    public static void ResolveHit(Contexts contexts, ActionEntity action)
    {
        if (contexts.projectile.GetEntityWithId(action.projectile.Id) is not { } projectile) return;
        projectile.isHitCompleted = true;
        if (projectile.hasAbility)
        {
            // A carried ability is applied even if the shooter has died, because this branch
            // returns before the source is checked.
            contexts.ability.GetEntityWithId(projectile.ability.Id)?.ReplaceAbilityState(AbilityState.Apply);
            projectile.RemoveAbility();
            return;
        }
        // A projectile does no damage if its shooter has died meanwhile.
        if (contexts.unit.GetEntityWithId(projectile.sourceUnit.Id) is not { } source || !source.IsAlive()) return;
        if (contexts.unit.GetEntityWithId(projectile.targetUnit.Id) is not { } target || !projectile.hasDamage) return;
        AttackActionLogic.Land(contexts, source, target, AttackType.Range, projectile.damage.Value, projectile.damage.Critical);
    }

    /// <summary>Removes the projectile, which stays for a moment after its hit.</summary>
    public static void ResolveComplete(Contexts contexts, ActionEntity action)
    {
        if (contexts.projectile.GetEntityWithId(action.projectile.Id) is { } projectile) projectile.isDestroyed = true;
    }
}
