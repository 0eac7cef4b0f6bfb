namespace Tyrmoria.Core;

/// <summary>
/// An object of the scene: a name, a place in the tree and its behaviours. The classes for everything visible derive from it in other projects.
/// </summary>
public class SceneObject
{
    readonly List<SceneObject> m_Children = [];
    readonly List<Behaviour> m_Behaviours = [];

    public SceneObject(string name = "", SceneObject? parent = null)
    {
        Name = name;
        if (parent is null) SceneObjects.AddRoot(this);
        else SetParent(parent);
    }

    public string Name { get; set; }
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => m_Children;
    public IReadOnlyList<Behaviour> Behaviours => m_Behaviours;
    public bool IsDestroyed { get; private set; }

    /// <summary>The object stays when the scene changes. Only the value of a root object counts.</summary>
    public bool OutlivesScene { get; set; }

    /// <summary>The object's own switch. <see cref="ActiveInTree"/> is also false if an object above this one is switched off.</summary>
    public bool ActiveSelf { get; private set; } = true;

    public bool ActiveInTree => ActiveSelf && !IsDestroyed && (Parent?.ActiveInTree ?? true);

    public void SetActive(bool active)
    {
        if (ActiveSelf == active) return;
        ActiveSelf = active;
        if (Parent?.ActiveInTree ?? true) RefreshBehaviours();
        OnTreeChanged();
    }

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            List<SceneObject> siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            OnTreeChanged();
        }
    }

    List<SceneObject> Siblings => Parent?.m_Children ?? SceneObjects.RootList;

    public void SetParent(SceneObject? parent)
    {
        for (SceneObject? above = parent; above is not null; above = above.Parent)
            if (above == this) throw new InvalidOperationException($"'{Name}' cannot hang below itself");
        if (parent is { IsDestroyed: true }) throw new InvalidOperationException($"'{parent.Name}' is destroyed");

        Siblings.Remove(this);
        Parent = parent;
        Siblings.Add(this);
        RefreshBehaviours();
        OnTreeChanged();
    }

    public T Add<T>() where T : Behaviour, new() => Add(new T());

    public T Add<T>(T behaviour) where T : Behaviour
    {
        if (behaviour.Object is not null) throw new InvalidOperationException($"{behaviour.GetType().Name} already lives on '{behaviour.Object.Name}'");
        behaviour.Object = this;
        m_Behaviours.Add(behaviour);
        SceneObjects.Refresh(behaviour);
        return behaviour;
    }

    /// <summary>Its first behaviour of this type, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (Behaviour behaviour in m_Behaviours)
            if (behaviour is T found) return found;
        return null;
    }

    public T? GetInParents<T>() where T : class
    {
        for (SceneObject? at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>The first one on this object or below it, depth first.</summary>
    public T? GetInChildren<T>(bool inactive = false) where T : class
    {
        if (!inactive && !ActiveInTree) return null;
        if (Get<T>() is { } own) return own;
        foreach (SceneObject child in m_Children)
            if (child.GetInChildren<T>(inactive) is { } found) return found;
        return null;
    }

    public void GetAllInChildren<T>(List<T> into, bool inactive = false) where T : class
    {
        if (!inactive && !ActiveInTree) return;
        foreach (Behaviour behaviour in m_Behaviours)
            if (behaviour is T found) into.Add(found);
        foreach (SceneObject child in m_Children) child.GetAllInChildren(into, inactive);
    }

    /// <summary>Destroys the object at the end of this frame. Until then it is switched off.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        SetActive(false);
        SceneObjects.Mark(this);
    }

    public void DestroyNow()
    {
        if (IsDestroyed) return;
        SetActive(false);
        while (m_Children.Count > 0) m_Children[^1].DestroyNow();
        IsDestroyed = true;
        // Out of the tree first: a behaviour that ends here may destroy the parent, which would try to destroy this child again and again.
        Siblings.Remove(this);
        for (int i = m_Behaviours.Count - 1; i >= 0; i--) SceneObjects.End(m_Behaviours[i]);
        Parent?.OnTreeChanged();
        OnDestroyed();
    }

    public void DestroyChildren()
    {
        for (int i = m_Children.Count - 1; i >= 0; i--) m_Children[i].Destroy();
    }

    /// <summary>Called when children, their order or their activity have changed. A cached layout or drawing of them must be made anew.</summary>
    protected virtual void OnTreeChanged() { }

    /// <summary>The last chance to free native memory.</summary>
    protected virtual void OnDestroyed() { }

    public override string ToString() => Parent is null ? Name : $"{Parent}/{Name}";

    void RefreshBehaviours()
    {
        // By index: a behaviour may add others while it is switched on.
        for (int i = 0; i < m_Behaviours.Count; i++) SceneObjects.Refresh(m_Behaviours[i]);
        for (int i = 0; i < m_Children.Count; i++)
        {
            SceneObject child = m_Children[i];
            if (child.ActiveSelf) child.RefreshBehaviours();
            // If the child has left meanwhile, the others have moved, so the loop begins again. Behaviours that are up to date get no second call.
            if (i >= m_Children.Count || m_Children[i] != child) i = -1;
        }
    }
}
