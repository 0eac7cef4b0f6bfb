namespace Tyrmoria.Engine;

/// <summary>Where sound goes: the machine's loudspeakers, or nowhere.</summary>
public interface IAudioOutput : IDisposable
{
    IAudioLine OpenLine();
    bool IsPaused { set; }
}

/// <summary>One of the sounds that play at the same time.</summary>
public interface IAudioLine : IDisposable
{
    /// <summary>Adds samples behind those that still wait.</summary>
    void Put(ReadOnlySpan<short> samples);
    void Clear();
    float Gain { set; }
    /// <summary>1 is as it was recorded; faster is higher as well.</summary>
    float Speed { set; }
    /// <summary>Seconds of sound that still wait.</summary>
    float Waiting { get; }
}

/// <summary>For a machine without a sound device: nothing is heard, but each sound takes as long as it would with one.</summary>
public sealed class SilentOutput : IAudioOutput
{
    public IAudioLine OpenLine() => new Line();
    public bool IsPaused { set { } }
    public void Dispose() { }

    sealed class Line : IAudioLine
    {
        double m_End;

        public void Put(ReadOnlySpan<short> samples) => m_End = Math.Max(m_End, GameTime.RealtimeSinceStartup) + samples.Length / 2.0 / SoundClip.Rate;
        public void Clear() => m_End = 0;
        public float Gain { set { } }
        public float Speed { set { } }
        public float Waiting => (float)Math.Max(0, m_End - GameTime.RealtimeSinceStartup);
        public void Dispose() { }
    }
}
