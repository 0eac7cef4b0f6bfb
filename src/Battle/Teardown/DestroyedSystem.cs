namespace Tyrmoria.Battle;

/// <summary>Destroys the entities of a context that are marked as destroyed, after releasing what they hold.</summary>
public abstract class DestroyedSystem<TEntity>(Contexts contexts, Context<TEntity> context, Matcher<TEntity> destroyed)
    : ReactiveSystem<TEntity>(context.CreateCollector(destroyed)) where TEntity : Entity, IDestroyedEntity, new()
{
    protected Contexts Contexts => contexts;

    /// <summary>Releases what the entity holds.</summary>
    protected abstract void Release(TEntity entity);

    protected sealed override bool Filter(TEntity entity) => entity.isDestroyed;

    protected sealed override void Execute(List<TEntity> entities)
    {
        foreach (TEntity entity in entities)
        {
            Release(entity);
            entity.Destroy();
        }
    }
}
