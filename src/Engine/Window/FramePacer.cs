using System.Diagnostics;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>Measures the frame times and sleeps for what is left of each frame.</summary>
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

    /// <summary>Whether this frame began before the next picture is due: then there is nothing to draw yet.</summary>
    public bool IsEarly { get; private set; }

    /// <summary>
    /// Sleeps until the next frame is due at this rate, or until something arrives
    /// that the game is waiting for (see <see cref="FrameLoop.IsHurried"/>).
    /// </summary>
    public void WaitForNext(double framesPerSecond)
    {
        double now = Now, step = 1 / framesPerSecond;
        // After a late frame the next ones aren't shortened to make up for it.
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
