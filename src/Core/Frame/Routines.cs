using System.Collections;

namespace Tyrmoria.Core;

enum RoutinePhase { Update, EndOfFrame }

/// <summary>What a routine can wait for besides the next frame (<c>yield return null</c>) and another routine.</summary>
public abstract class Wait
{
    public static readonly Wait EndOfFrame = new EndOfFrameWait();

    /// <summary>Game seconds: the wait stops while the game's time stands still.</summary>
    public static Wait Seconds(float seconds) => new TimeWait(GameTime.Time + seconds, false);
    public static Wait RealSeconds(float seconds) => new TimeWait(GameTime.RealtimeSinceStartup + seconds, true);

    /// <summary>
    /// Real seconds without stalls. For what is repeated until the player releases a button, because a release during a stall is noticed only afterwards.
    /// </summary>
    public static Wait SteadySeconds(float seconds) => new ConditionWait(() => (seconds -= GameTime.SteadyDeltaTime) <= 0);
    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);
    public static Wait While(Func<bool> condition) => new ConditionWait(() => !condition());

    internal virtual RoutinePhase Phase => RoutinePhase.Update;
    internal abstract bool IsOver { get; }

    sealed class EndOfFrameWait : Wait
    {
        internal override RoutinePhase Phase => RoutinePhase.EndOfFrame;
        internal override bool IsOver => true;
    }

    sealed class TimeWait(double end, bool real) : Wait
    {
        internal override bool IsOver => (real ? GameTime.RealtimeSinceStartup : GameTime.Time) >= end;
    }

    sealed class ConditionWait(Func<bool> condition) : Wait
    {
        internal override bool IsOver => condition();
    }
}

/// <summary>Steps that go on over many frames.</summary>
public sealed class Routine
{
    readonly Stack<IEnumerator> m_Steps = new();

    internal Routine(IEnumerator steps, Behaviour? owner)
    {
        m_Steps.Push(steps);
        Owner = owner;
    }

    internal Behaviour? Owner { get; }
    internal long StartedIn { get; set; }
    public bool IsRunning { get; private set; } = true;

    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        while (m_Steps.TryPop(out IEnumerator? steps))
            if (steps is IDisposable disposable) FrameLoop.Guard(disposable.Dispose, $"The end of a routine of {OwnerName}");
    }

    string OwnerName => Owner?.GetType().Name ?? "the game";

    /// <summary>Runs until the next wait. A routine that throws an exception is logged and ends, so that other routines don't wait for it for ever.</summary>
    internal void Advance(RoutinePhase phase)
    {
        try
        {
            while (IsRunning && IsReady(phase) && !Step()) { }
        }
        catch (Exception exception)
        {
            Log.Error($"A routine of {OwnerName} failed", exception);
            Stop();
        }
    }

    object? m_Waiting;

    bool IsReady(RoutinePhase phase) => m_Waiting switch
    {
        Wait wait => wait.Phase == phase && wait.IsOver,
        Routine other => phase == RoutinePhase.Update && !other.IsRunning,
        _ => phase == RoutinePhase.Update,
    };

    /// <summary>One step; true when it has to wait for a later frame.</summary>
    bool Step()
    {
        if (!m_Steps.TryPeek(out IEnumerator? steps)) { Stop(); return true; }
        m_Waiting = null;
        if (!steps.MoveNext())
        {
            if (!IsRunning) return true;
            (m_Steps.Pop() as IDisposable)?.Dispose();
            if (m_Steps.Count == 0) IsRunning = false;
            return !IsRunning;
        }
        if (!IsRunning) return true;
        if (steps.Current is IEnumerator inner) { m_Steps.Push(inner); return false; }
        m_Waiting = steps.Current;
        return true;
    }
}

/// <summary>Advances all running routines in the order in which they were started.</summary>
public static class Routines
{
    static readonly List<Routine> s_Running = [];

    /// <summary>Starts a routine that belongs to no object. It runs until it ends or is stopped by its handle.</summary>
    public static Routine Start(IEnumerator steps) => Start(steps, null);

    internal static Routine Start(IEnumerator steps, Behaviour? owner)
    {
        Routine routine = new(steps, owner) { StartedIn = GameTime.FrameCount };
        if (!IsOff(owner)) routine.Advance(RoutinePhase.Update);
        // Its first step may have switched the object off.
        if (IsOff(owner)) routine.Stop();
        if (routine.IsRunning) s_Running.Add(routine);
        return routine;
    }

    static bool IsOff(Behaviour? owner) => owner is { Object.ActiveInTree: false };

    internal static void Advance(RoutinePhase phase)
    {
        int count = s_Running.Count;
        for (int i = 0; i < count && i < s_Running.Count; i++)
        {
            Routine routine = s_Running[i];
            // A routine that was started earlier in this frame has already had its first step.
            if (phase == RoutinePhase.Update && routine.StartedIn == GameTime.FrameCount) continue;
            routine.Advance(phase);
        }
        s_Running.RemoveAll(static routine => !routine.IsRunning);
    }

    internal static void StopOf(Behaviour owner)
    {
        // By index: code that runs when a routine is stopped may start another one.
        for (int i = 0; i < s_Running.Count; i++)
            if (s_Running[i].Owner == owner) s_Running[i].Stop();
    }

    internal static void Clear()
    {
        for (int i = 0; i < s_Running.Count; i++) s_Running[i].Stop();
        s_Running.Clear();
    }
}
