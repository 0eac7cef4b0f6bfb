using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tyrmoria.Core;

/// <summary>
/// Runs the game logic on one thread. The window, the tests and the developer's tools all drive the same loop, each with its own idea of how much time has
/// passed.
/// </summary>
public static class FrameLoop
{
    static readonly ConcurrentQueue<Action> s_Posted = new();
    static readonly ManualResetEventSlim s_Arrived = new();
    static readonly TimeSpan s_LongestRest = TimeSpan.FromMilliseconds(5);
    static readonly List<Action> s_Once = [];
    static readonly List<Action> s_OnceRunning = [];

    /// <summary>The steps that other projects add to the frame, in the order in which they run.</summary>
    public static event Action? Input;
    public static event Action? Animate;
    public static event Action? Layout;
    public static event Action? Draw;

    /// <summary>True when the window was minimised, false when it can be seen again.</summary>
    public static event Action<bool>? Paused;

    /// <summary>False when another window has come before this one, which may still be seen beside it.</summary>
    public static event Action<bool>? FocusChanged;
    public static bool IsFocused { get; private set; } = true;
    public static event Action? Quitting;

    public static bool IsQuitting { get; private set; }

    /// <summary>
    /// The next frame begins as soon as another thread has posted work, without waiting for the screen. For loading, where each reply leads to the next
    /// request.
    /// </summary>
    public static bool IsHurried { get; set; }

    /// <summary>Runs one whole frame.</summary>
    public static void Tick(double realSeconds)
    {
        GameTime.Advance(realSeconds);
        s_Arrived.Reset();
        TakePosted();
        Scenes.Advance();
        Run(Input);
        SceneObjects.StartNew();
        Routines.Advance(RoutinePhase.Update);
        SceneObjects.Update();
        Run(Animate);
        Run(Layout);
        SceneObjects.LateUpdate();
        RunOnce();
        SceneObjects.DestroyMarked();
        Run(Draw);
        Routines.Advance(RoutinePhase.EndOfFrame);
    }

    /// <summary>The one way in for other threads: the work runs at the start of the next frame.</summary>
    public static void Post(Action work)
    {
        s_Posted.Enqueue(work);
        s_Arrived.Set();
    }

    /// <summary>Sleeps until work was posted since the last frame began, but no longer than this time.</summary>
    public static void Rest(TimeSpan longest) => s_Arrived.Wait(longest);

    /// <summary>
    /// Runs frames in real time until the condition holds, for programs without a window. A frame begins at once when another thread posts work. Returns
    /// false after a timeout.
    /// </summary>
    /// <param name="speed">how many times faster than the clock the frames' time runs</param>
    public static bool RunUntil(Func<bool> condition, TimeSpan longest, double speed = 1)
    {
        long start = Stopwatch.GetTimestamp(), last = start;
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(start) > longest) return false;
            long now = Stopwatch.GetTimestamp();
            Tick(Stopwatch.GetElapsedTime(last, now).TotalSeconds * speed);
            last = now;
            if (!condition()) Rest(s_LongestRest);
        }
        return true;
    }

    /// <summary>Runs the work late in this frame, and only once, however often it was requested.</summary>
    public static void OncePerFrame(Action work)
    {
        if (!s_Once.Contains(work)) s_Once.Add(work);
    }

    public static void Pause(bool paused) => Paused.RaiseSafely(paused);

    public static void Focus(bool focused)
    {
        IsFocused = focused;
        FocusChanged.RaiseSafely(focused);
    }

    /// <summary>Asks the program to end after this frame.</summary>
    public static void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Run(Quitting);
    }

    /// <summary>How often the loop was reset. Results from before a reset never arrive, so code that waits for one compares this number.</summary>
    public static int Beginnings { get; private set; }

    /// <summary>Forgets every object, routine and clock. For tests and for tools that run several games in a row.</summary>
    public static void Reset()
    {
        SceneObjects.DestroyAll();
        Scenes.Reset();
        Routines.Clear();
        GameTime.Reset();
        s_Posted.Clear();
        Beginnings++;
        s_Once.Clear();
        IsQuitting = IsHurried = false;
        IsFocused = true;
        Log.ForgetFailures();
    }

    /// <summary>Logs an exception of one listener, so that the frame and the other listeners go on.</summary>
    public static void Guard(Action work, string where)
    {
        try { work(); }
        catch (Exception exception) { Log.Error(where, exception); }
    }

    static void TakePosted()
    {
        // Only what was there at the start: work that posts itself again waits for the next frame.
        for (int left = s_Posted.Count; left > 0 && s_Posted.TryDequeue(out Action? work); left--) Guard(work, "Posted work");
    }

    static void RunOnce()
    {
        s_OnceRunning.AddRange(s_Once);
        s_Once.Clear();
        foreach (Action work in s_OnceRunning) Guard(work, "Once a frame");
        s_OnceRunning.Clear();
    }

    static void Run(Action? step)
    {
        if (step is null) return;
        foreach (Action listener in Delegate.EnumerateInvocationList(step)) Guard(listener, "Frame step");
    }
}
