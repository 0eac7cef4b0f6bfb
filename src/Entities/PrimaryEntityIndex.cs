namespace Tyrmoria.Entities;

/// <summary>Finds an entity by a value of one of its components. No two entities have the same value.</summary>
public sealed class PrimaryEntityIndex<TEntity, TKey> where TEntity : Entity where TKey : notnull
{
    readonly Dictionary<TKey, TEntity> m_Entities = [];

    public PrimaryEntityIndex(Group<TEntity> group, Func<TEntity, TKey> storedKey) => group.Watch(new Watcher(this, storedKey));

    public TEntity? GetEntity(TKey key) => m_Entities.GetValueOrDefault(key);

    /// <summary>The key is read from the component object, which is still there when the entity has just lost it.</summary>
    sealed class Watcher(PrimaryEntityIndex<TEntity, TKey> index, Func<TEntity, TKey> storedKey) : GroupWatcher
    {
        public override void Entered(Entity entity)
        {
            TKey key = storedKey((TEntity)entity);
            if (!index.m_Entities.TryAdd(key, (TEntity)entity))
                throw new EntityException($"{index.m_Entities[key]} already has the key {key} that {entity} got", "Keys come from one counter");
        }

        public override void MakeRoom(int entities) => index.m_Entities.EnsureCapacity(entities);

        public override void Left(Entity entity) => index.m_Entities.Remove(storedKey((TEntity)entity));
    }
}
