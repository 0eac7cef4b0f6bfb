namespace Tyrmoria.Core;

/// <summary>The frame's clock: how long the last frame took, in game time and in real time.</summary>
public static class GameTime
{
    /// <summary>After a stall the game goes on as if this much time had passed, so that nothing jumps.</summary>
    public const float LongestFrame = 0.1f;

    const float LongestSteadyFrame = 0.04f;

    /// <summary>Seconds of game time since the last frame.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>Seconds of real time since the last frame, limited after a stall.</summary>
    public static float UnscaledDeltaTime { get; private set; }

    /// <summary>
    /// Real time for measuring how long the player holds a button: a slow frame counts as a usual one, so that a short press never looks like a long one.
    /// </summary>
    public static float SteadyDeltaTime => Math.Min(UnscaledDeltaTime, LongestSteadyFrame);

    /// <summary>Game seconds since the start.</summary>
    public static double Time { get; private set; }

    /// <summary>Real seconds since the start, stalls included.</summary>
    public static double RealtimeSinceStartup { get; private set; }

    public static long FrameCount { get; private set; }

    /// <summary>0 stops the game's time, 2 doubles its speed. Real time goes on.</summary>
    public static float TimeScale
    {
        get;
        set => field = float.IsFinite(value) && value >= 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "A time scale is 0 or more");
    } = 1;

    /// <summary>Frames a second that the window aims at; 0 follows the screen.</summary>
    public static int TargetFrameRate { get; set; }

    internal static void Advance(double realSeconds)
    {
        RealtimeSinceStartup += realSeconds;
        UnscaledDeltaTime = (float)Math.Clamp(realSeconds, 0, LongestFrame);
        DeltaTime = UnscaledDeltaTime * TimeScale;
        Time += DeltaTime;
        FrameCount++;
    }

    internal static void Reset()
    {
        DeltaTime = UnscaledDeltaTime = 0;
        Time = RealtimeSinceStartup = 0;
        FrameCount = 0;
        TimeScale = 1;
        TargetFrameRate = 0;
    }
}
