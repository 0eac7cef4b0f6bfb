namespace Tyrmoria.Battle;

/// <summary>Marks whole kinds of entities as destroyed; the destroy systems do the rest.</summary>
public static class ResetLogic
{
    public static void DestroyPlayerUnits(Contexts contexts) => DestroyUnits(contexts, contexts.meta.groups.value.PlayerUnits);
    public static void DestroyEnemyUnits(Contexts contexts) => DestroyUnits(contexts, contexts.meta.groups.value.EnemyUnits);
    public static void DestroyProjectiles(Contexts contexts) => DestroyAll(contexts.projectile);
    public static void DestroyAbilityTriggers(Contexts contexts) => DestroyAll(contexts.abilityTrigger);
    public static void DestroyAbilityImpacts(Contexts contexts) => DestroyAll(contexts.abilityImpact);
    public static void DestroySpawns(Contexts contexts) => DestroyAll(contexts.spawn);
    public static void DestroyGameEntities(Contexts contexts) => DestroyAll(contexts.game);
    public static void DestroyFx(Contexts contexts) => DestroyAll(contexts.fx);
    public static void DestroyAbilities(Contexts contexts) => DestroyAll(contexts.ability);

    /// <summary>Destroys the effects that an ability plays, but not those that are attached to units.</summary>
    public static void DestroyAbilityFx(Contexts contexts)
    {
        foreach (FxEntity fx in contexts.fx.GetEntities([]))
            if (fx.hasAbility) fx.isDestroyed = true;
    }

    static void DestroyUnits(Contexts contexts, Group<UnitEntity> group)
    {
        List<UnitEntity> units = contexts.meta.listPool.value.Units.Claim();
        foreach (UnitEntity unit in group.GetEntities(units)) unit.isDestroyed = true;
        contexts.meta.listPool.value.Units.Release(units);
    }

    static void DestroyAll<TEntity>(Context<TEntity> context) where TEntity : Entity, IDestroyedEntity, new()
    {
        foreach (TEntity entity in context.GetEntities([])) entity.isDestroyed = true;
    }
}
