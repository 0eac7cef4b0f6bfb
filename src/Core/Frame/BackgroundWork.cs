namespace Tyrmoria.Core;

/// <summary>
/// Work that would hold up a frame, such as reading files. Its result comes back on the game's own thread.
/// </summary>
public static class BackgroundWork
{
    static int s_Running;

    /// <summary>Pieces of work that are not done yet.</summary>
    public static int Running => Volatile.Read(ref s_Running);

    /// <param name="work">Runs on another thread and may touch nothing of the game.</param>
    /// <param name="done">Always called, in a later frame: with the result, or with the exception when the work failed.</param>
    public static void Start<T>(Func<T> work, Action<T?, Exception?> done)
    {
        Interlocked.Increment(ref s_Running);
        ThreadPool.QueueUserWorkItem(static state => Run(state.work, state.done), (work, done), preferLocal: false);
    }

    static void Run<T>(Func<T> work, Action<T?, Exception?> done)
    {
        T? result = default;
        Exception? failure = null;
        try { result = work(); }
        catch (Exception exception) { failure = exception; }
        FrameLoop.Post(() => done(result, failure));
        // Counted here and not in the callback, because a game that was restarted drops the callbacks of the last one.
        Interlocked.Decrement(ref s_Running);
    }

    /// <summary>
    /// For hosts that run faster than real time: waits until all work has finished. If a result came a frame later because the machine is busy, the same
    /// fight would look different each time.
    /// </summary>
    public static void WaitForResults(TimeSpan longest) => SpinWait.SpinUntil(static () => Running == 0, longest);
}
