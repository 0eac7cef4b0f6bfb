using static Tyrmoria.Core.Behaviour;

namespace Tyrmoria.Core;

/// <summary>All living scene objects, and the calls that their behaviours get.</summary>
public static class SceneObjects
{
    /// <summary>A list that may change while it is walked: a removed item becomes null, and the nulls are taken out afterwards.</summary>
    sealed class Listeners
    {
        readonly List<Behaviour?> m_Items = [];
        int m_Gaps;
        bool m_Walking;

        public void Add(Behaviour item) => m_Items.Add(item);

        public void Remove(Behaviour item)
        {
            int at = m_Items.IndexOf(item);
            if (at < 0) return;
            if (m_Walking) { m_Items[at] = null; m_Gaps++; }
            else m_Items.RemoveAt(at);
        }

        public void Walk(Action<Behaviour> call)
        {
            m_Walking = true;
            int count = m_Items.Count;
            for (int i = 0; i < count; i++)
            {
                if (m_Items[i] is { } item) Call(item, call);
            }
            m_Walking = false;
            if (m_Gaps == 0) return;
            m_Items.RemoveAll(static item => item is null);
            m_Gaps = 0;
        }

        public void Clear() => m_Items.Clear();
    }

    static readonly Listeners s_Starting = new();
    static readonly Listeners s_Updating = new();
    static readonly Listeners s_LateUpdating = new();
    static readonly List<SceneObject> s_Marked = [];

    internal static readonly List<SceneObject> RootList = [];

    public static IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>The first living behaviour of this type, or null.</summary>
    public static T? Find<T>(bool inactive = false) where T : class
    {
        foreach (SceneObject root in RootList)
            if (root.GetInChildren<T>(inactive) is { } found) return found;
        return null;
    }

    public static List<T> FindAll<T>(bool inactive = false) where T : class
    {
        List<T> found = [];
        foreach (SceneObject root in RootList) root.GetAllInChildren(found, inactive);
        return found;
    }

    /// <summary>Destroys everything that does not outlive its scene.</summary>
    public static void DestroyScene()
    {
        for (int i = RootList.Count - 1; i >= 0; i--)
            if (i < RootList.Count && !RootList[i].OutlivesScene) RootList[i].DestroyNow();
    }

    internal static void AddRoot(SceneObject item) => RootList.Add(item);
    internal static void Mark(SceneObject item) => s_Marked.Add(item);

    internal static void StartNew() => s_Starting.Walk(static behaviour =>
    {
        s_Starting.Remove(behaviour);
        behaviour.Stage = Life.Started;
        if (behaviour.Overrides(Calls.Update)) s_Updating.Add(behaviour);
        if (behaviour.Overrides(Calls.LateUpdate)) s_LateUpdating.Add(behaviour);
        behaviour.Start();
    });

    internal static void Update() => s_Updating.Walk(static behaviour => behaviour.Update());
    internal static void LateUpdate() => s_LateUpdating.Walk(static behaviour => behaviour.LateUpdate());

    internal static void DestroyMarked()
    {
        // By index, because an object that is destroyed may mark more of them.
        for (int i = 0; i < s_Marked.Count; i++) s_Marked[i].DestroyNow();
        s_Marked.Clear();
    }

    internal static void DestroyAll()
    {
        while (RootList.Count > 0) RootList[^1].DestroyNow();
        s_Marked.Clear();
        s_Starting.Clear();
        s_Updating.Clear();
        s_LateUpdating.Clear();
    }

    /// <summary>Brings a behaviour into the state that its own switch and the tree above it ask for.</summary>
    internal static void Refresh(Behaviour behaviour)
    {
        if (behaviour.IsDestroyed) return;
        // First of all: code that runs when a routine is stopped may switch the object on or off again.
        if (!behaviour.Object.ActiveInTree) Routines.StopOf(behaviour);
        bool active = behaviour.Object.ActiveInTree;
        if (active && behaviour.Stage == Life.New)
        {
            behaviour.Stage = Life.Created;
            Call(behaviour, static one => one.OnCreated());
        }
        bool listen = active && behaviour.Enabled && !behaviour.IsDestroyed;
        if (listen == behaviour.IsListening) return;
        behaviour.IsListening = listen;
        if (listen) Listen(behaviour);
        else Leave(behaviour);
    }

    internal static void End(Behaviour behaviour)
    {
        if (behaviour.IsDestroyed) return;
        if (behaviour.IsListening)
        {
            behaviour.IsListening = false;
            Leave(behaviour);
        }
        bool wasCreated = behaviour.Stage != Life.New;
        behaviour.Stage = Life.Destroyed;
        Routines.StopOf(behaviour);
        if (wasCreated) Call(behaviour, static one => one.OnDestroyed());
    }

    static void Listen(Behaviour behaviour)
    {
        if (behaviour.Stage == Life.Created) s_Starting.Add(behaviour);
        else
        {
            if (behaviour.Overrides(Calls.Update)) s_Updating.Add(behaviour);
            if (behaviour.Overrides(Calls.LateUpdate)) s_LateUpdating.Add(behaviour);
        }
        Call(behaviour, static one => one.Enable());
    }

    static void Leave(Behaviour behaviour)
    {
        s_Starting.Remove(behaviour);
        s_Updating.Remove(behaviour);
        s_LateUpdating.Remove(behaviour);
        Call(behaviour, static one => one.Disable());
    }

    /// <summary>The object's path is put together only when a call fails: a fight creates and destroys dozens of objects in a second.</summary>
    static void Call(Behaviour behaviour, Action<Behaviour> call)
    {
        try { call(behaviour); }
        catch (Exception exception) { Log.Error($"{behaviour.GetType().Name} on '{behaviour.Object}'", exception); }
    }
}
