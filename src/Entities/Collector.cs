namespace Tyrmoria.Entities;

/// <summary>A collector of an entity class, or of one of its interfaces.</summary>
public interface ICollector<out T>;

/// <summary>
/// Gathers the entities for which a trigger fired, each once, in the order of their first change. By the time they
/// are processed they may no longer match, so the code that empties the collector has to check them again.
/// </summary>
public abstract class Collector
{
    readonly List<Entity> m_Entities;
    ulong[] m_Collected;

    private protected Collector(int room)
    {
        m_Entities = new List<Entity>(room);
        m_Collected = new ulong[room / 64 + 1];
    }

    internal int Room => m_Entities.Capacity;

    internal bool IsActive { get; private set; } = true;
    internal int Count => m_Entities.Count;

    internal void Activate() => IsActive = true;

    internal void Deactivate()
    {
        IsActive = false;
        Clear();
    }

    public void Clear()
    {
        if (m_Entities.Count == 0) return;
        foreach (Entity entity in m_Entities) entity.Holders--;
        Forget();
    }

    /// <summary>Moves the collected entities to a list. The receiver has to decrease their <see cref="Entity.Holders"/> when it is done.</summary>
    internal void MoveTo(List<Entity> target)
    {
        target.AddRange(m_Entities);
        Forget();
    }

    void Forget()
    {
        m_Entities.Clear();
        Array.Clear(m_Collected);
    }

    void Collect(Entity entity)
    {
        int word = entity.Slot >> 6;
        if (word >= m_Collected.Length) Array.Resize(ref m_Collected, Math.Max(word + 1, m_Collected.Length * 2));
        ulong bit = 1UL << (entity.Slot & 63);
        if ((m_Collected[word] & bit) != 0) return;
        m_Collected[word] |= bit;
        entity.Holders++;
        m_Entities.Add(entity);
    }

    private protected sealed class Watcher(Collector collector, GroupEvent events) : GroupWatcher
    {
        public override void Entered(Entity entity)
        {
            if (collector.IsActive && (events & GroupEvent.Added) != 0) collector.Collect(entity);
        }

        public override void Left(Entity entity)
        {
            if (collector.IsActive && (events & GroupEvent.Removed) != 0) collector.Collect(entity);
        }
    }
}

/// <inheritdoc cref="Collector"/>
public sealed class Collector<TEntity> : Collector, ICollector<TEntity> where TEntity : Entity
{
    internal Collector(int room) : base(room) { }

    internal void Watch(Group<TEntity> group, GroupEvent events) => group.Watch(new Watcher(this, events));
}
