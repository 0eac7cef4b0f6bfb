namespace Tyrmoria.Battle;

/// <summary>Destroys the entities of a context that are marked so, after what each of them needs.</summary>
public abstract class DestroyedSystem<TEntity>(Contexts contexts, Context<TEntity> context, Matcher<TEntity> destroyed)
    : ReactiveSystem<TEntity>(context.CreateCollector(destroyed)) where TEntity : Entity, IDestroyedEntity, new()
{
    protected Contexts Contexts => contexts;

    /// <summary>Gives back what the entity holds.</summary>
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
