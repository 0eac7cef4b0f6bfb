using System.Diagnostics;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>Measures the frames and sleeps away what is left of each.</summary>
sealed class FramePacer
{
    readonly long m_Start = Stopwatch.GetTimestamp();
    double m_LastFrame, m_Due;

    double Now => Stopwatch.GetElapsedTime(m_Start).TotalSeconds;

    /// <summary>Seconds since the last call.</summary>
    public double NextFrame()
    {
        double now = Now, passed = now - m_LastFrame;
        m_LastFrame = now;
        return passed;
    }

    /// <summary>This frame began before the screen wants one: there is nothing to show yet.</summary>
    public bool IsEarly { get; private set; }

    /// <summary>Sleeps until the next frame is due at this rate, or something has arrived that a hurried game waits for.</summary>
    public void WaitForNext(double framesPerSecond)
    {
        double now = Now, step = 1 / framesPerSecond;
        // A late frame is not made up for by hurrying the next ones.
        if (!IsEarly) m_Due = Math.Max(m_Due + step, now - step);
        IsEarly = false;
        if (m_Due <= now) return;
        if (FrameLoop.IsHurried)
        {
            FrameLoop.Rest(TimeSpan.FromMilliseconds(Math.Ceiling((m_Due - now) * 1000)));
            IsEarly = Now < m_Due;
        }
        else SDL_DelayNS((ulong)((m_Due - now) * 1e9));
    }
}
