using System.Runtime.CompilerServices;

namespace Tyrmoria.Entities;

/// <summary>
/// A set of components. The typed accessors are generated; they keep their component objects here for good, so an
/// entity that changes or is used again allocates nothing.
/// </summary>
public abstract class Entity
{
    Context? m_Context;
    ComponentSet m_Components;

    /// <summary>The number of this object among all that its context has created.</summary>
    internal int Slot { get; private set; }

    /// <summary>How many collectors and running systems still refer to it.</summary>
    internal int Holders;

    internal ref readonly ComponentSet Components => ref m_Components;

    /// <summary>false after its destruction: code that has kept a reference must drop it.</summary>
    public bool Exists { get; private set; }

    internal Context Context => m_Context!;

    internal void Join(Context context, int slot) => (m_Context, Slot) = (context, slot);

    internal void Begin() => Exists = true;

    /// <summary>Moves the entity to the end of all its groups, as if it had been added last. Watchers are not told.</summary>
    public void GoLast()
    {
        if (!Exists) throw new EntityException($"{this} is destroyed and has no place in any group", "Look the entity up by its id");
        Context.PutLast(this);
    }

    internal ComponentSet End()
    {
        ComponentSet last = m_Components;
        m_Components = default;
        Exists = false;
        return last;
    }

    /// <summary>Takes all components away and gives the entity back to its context.</summary>
    public void Destroy()
    {
        if (!Exists) throw new EntityException($"{this} is destroyed already", "Destroy an entity once");
        Context.Destroy(this);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    protected bool Has(int index) => m_Components.Has(index);

    /// <summary>Called when a new component has been written: from now on the entity has it.</summary>
    protected void Add(int index)
    {
        ComponentSet before = m_Components;
        m_Components = before | ComponentSet.Of(index);
        Context.Changed(this, index, before);
    }

    /// <summary>Called when a component has been written, whether it is new or replaces an old one.</summary>
    protected void Replace(int index)
    {
        if (Has(index)) Context.Replaced(this, index);
        else Add(index);
    }

    protected void Remove(int index)
    {
        if (!Has(index)) throw Missing(index);
        ComponentSet before = m_Components;
        m_Components = before ^ ComponentSet.Of(index);
        Context.Changed(this, index, before);
    }

    /// <summary>Called before a component is written that must not be there yet.</summary>
    protected void MustLack(int index)
    {
        MustLive(index);
        if (Has(index)) throw new EntityException($"{this} already has {Context.ComponentNames[index]}", "Ask first, or replace the component");
    }

    protected void MustLive(int index)
    {
        if (!Exists) throw new EntityException($"{this} is destroyed and can't get {Context.ComponentNames[index]}", "Look the entity up by its id");
    }

    protected EntityException Missing(int index) => new($"{this} has no {Context.ComponentNames[index]}", "Ask whether the component is there first");

    public override string ToString()
    {
        if (m_Context is null) return GetType().Name;
        IEnumerable<string> names = m_Context.ComponentNames.Where((_, index) => Has(index));
        return $"{m_Context.Name}_{Slot}({string.Join(", ", names)})";
    }
}
