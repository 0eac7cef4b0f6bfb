using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Tyrmoria.Core;

/// <summary>
/// A part of a scene object that reacts to calls. The calls come in the order of the methods below. <see cref="Update"/> and <see cref="LateUpdate"/> are
/// only called for classes that override them.
/// </summary>
public abstract class Behaviour
{
    internal enum Life { New, Created, Started, Destroyed }

    internal Life Stage;
    internal bool IsListening;

    /// <summary>The object it lives on; set before <see cref="OnCreated"/>.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public bool IsDestroyed => Stage == Life.Destroyed;

    public bool Enabled
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (Object is not null) SceneObjects.Refresh(this);
        }
    } = true;

    /// <summary>Enabled, and its object is active with everything above it.</summary>
    public bool IsActiveAndEnabled => IsListening;

    /// <summary>Once, as soon as the object is active for the first time.</summary>
    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }
    /// <summary>Once, before the first <see cref="Update"/>.</summary>
    protected internal virtual void Start() { }
    protected internal virtual void Update() { }
    protected internal virtual void LateUpdate() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>Overridden by generated code for methods with <see cref="ListensAttribute"/>.</summary>
    protected virtual void StartListening() { }
    protected virtual void StopListening() { }

    /// <summary>Listening begins first: <see cref="OnEnabled"/> may itself raise events that this behaviour listens to.</summary>
    internal void Enable()
    {
        StartListening();
        OnEnabled();
    }

    internal void Disable()
    {
        StopListening();
        OnDisabled();
    }

    /// <summary>
    /// Runs until the routine ends or is stopped, or until this behaviour's object is switched off or destroyed. On an object that is off, it never begins.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(steps, this);

    public void StopRoutine(Routine? routine) => routine?.Stop();
    public void StopAllRoutines() => Routines.StopOf(this);

    public T? Get<T>() where T : class => Object.Get<T>();

    internal bool Overrides(Calls call) => (CallsOf(GetType()) & call) != 0;

    [Flags]
    internal enum Calls { None = 0, Update = 1, LateUpdate = 2 }

    static readonly ConcurrentDictionary<Type, Calls> s_Calls = new();

    static Calls CallsOf(Type type) => s_Calls.GetOrAdd(type, static t =>
        (IsOverridden(t, nameof(Update)) ? Calls.Update : 0) | (IsOverridden(t, nameof(LateUpdate)) ? Calls.LateUpdate : 0));

    static bool IsOverridden(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Behaviour);
}
