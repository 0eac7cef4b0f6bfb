using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tyrmoria.Entities;

/// <summary>
/// Runs with the entities that changed since its last run and still pass its filter, and not at all when there are
/// none. <typeparamref name="T"/> is an entity class, or an interface that entities of several contexts share.
/// </summary>
public abstract class ReactiveSystem<T> : IReactiveSystem where T : class
{
    readonly Collector[] m_Collectors;
    readonly List<Entity> m_Collected;
    readonly List<T> m_Passed;

    protected ReactiveSystem(params ReadOnlySpan<ICollector<T>> collectors)
    {
        m_Collectors = new Collector[collectors.Length];
        for (int i = 0; i < collectors.Length; i++) m_Collectors[i] = (Collector)collectors[i];
        int room = m_Collectors.Sum(collector => collector.Room);
        m_Collected = new List<Entity>(room);
        m_Passed = new List<T>(room);
    }

    /// <summary>Whether the entity still is what the system looks for.</summary>
    protected abstract bool Filter(T entity);

    /// <summary>Entities that are destroyed meanwhile are not used again until this returns.</summary>
    protected abstract void Execute(List<T> entities);

    public void Execute()
    {
        foreach (Collector collector in m_Collectors)
            if (collector.Count > 0) { Run(); return; }
    }

    void Run()
    {
        foreach (Collector collector in m_Collectors) collector.MoveTo(m_Collected);
        try
        {
            foreach (Entity entity in CollectionsMarshal.AsSpan(m_Collected))
            {
                T candidate = Unsafe.As<T>(entity);
                if (Filter(candidate)) m_Passed.Add(candidate);
            }
            if (m_Passed.Count > 0) Execute(m_Passed);
        }
        finally
        {
            foreach (Entity entity in m_Collected) entity.Holders--;
            m_Collected.Clear();
            m_Passed.Clear();
        }
    }

    public void Activate()
    {
        foreach (Collector collector in m_Collectors) collector.Activate();
    }

    public void Deactivate()
    {
        foreach (Collector collector in m_Collectors) collector.Deactivate();
    }

    public void Clear()
    {
        foreach (Collector collector in m_Collectors) collector.Clear();
    }
}
